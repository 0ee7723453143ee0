import { FieldType } from '@sdk';
import { LinkedControl } from '@library/controls/linked-control';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FieldNode } from '@library/form-engine/field-node/field-node';
import { FieldNodes } from '@library/form-engine/field-node/field-nodes';
import { findShownError } from '@library/form-engine/scope/validation-passes';
import { valueInputs } from '@library/inputs/value-input/value-inputs';
import { InputTK } from './dictionary';
import { FieldValueInput } from './field-value-input/field-value-input';
import { fieldComponents } from './registries/field-components';

const { Content, Lookup, Separator } = FieldType;

/** A platform that is newer than the application may ask for what nobody can give here. */
function hasInput(type: FieldType): boolean {
  const [input] = fieldComponents[type] ?? [FieldValueInput];
  return type !== Content && type !== Separator && (input !== FieldValueInput || !!valueInputs[type]);
}

/** Whether the form says nowhere else what is wrong with it. */
const isSilent = ({ isNeverShown, original: { type, sourceConfig } }: FieldNode) =>
  isNeverShown || !hasInput(type) || (type === Lookup && !sourceConfig);

/** Names the first question that is answered wrongly when the form doesn't show it: nobody finds it otherwise. */
export function injectUnseenError(): (control: LinkedControl, fields: FieldNodes) => string | undefined {
  const text = injectText();
  return (control, fields) => {
    const wrong = findShownError(control);
    const node = fields.all.find((each) => wrong && each.control === wrong && isSilent(each));
    if (!node) return undefined;
    const { identifier, label: question = identifier } = node.field();
    return text(InputTK.FormErrorQuestionHidden, { question, error: wrong?.errors?.['message'] });
  };
}
