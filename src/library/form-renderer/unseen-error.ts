import { LinkedControl } from '@library/controls/linked-control';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FieldNodes } from '@library/form-engine/field-node/field-nodes';
import { findShownError } from '@library/form-engine/scope/validation-passes';
import { InputTK } from './dictionary';

/** Names the first question that is answered wrongly when the form never shows it: nobody finds it otherwise. */
export function injectUnseenError(): (control: LinkedControl, fields: FieldNodes) => string | undefined {
  const text = injectText();
  return (control, fields) => {
    const wrong = findShownError(control);
    const node = fields.all.find((each) => wrong && each.control === wrong && each.isNeverShown);
    if (!node) return undefined;
    const { identifier, label: question = identifier } = node.field();
    return text(InputTK.FormErrorQuestionHidden, { question, error: wrong?.errors?.['message'] });
  };
}
