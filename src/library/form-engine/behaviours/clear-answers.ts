import { FieldType } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { RuntimeField } from '@library/data/runtime-definition';
import { answerHolders } from '../field-node/answer-holders';
import type { FieldNode } from '../field-node/field-node';
import { ScopeManager } from '../scope/scope-manager';

const patternUtil = new PatternUtil();

/** They hold other fields, whose answers stand beside theirs in the record. */
const containerTypes = [
  FieldType.Section,
  FieldType.Group,
  FieldType.Survey,
  FieldType.Stepper,
  FieldType.Step,
];

const isContainer = ({ type }: RuntimeField) => containerTypes.includes(type);

/** Empties a field that no longer shows, or all the fields of a container. */
export function clearAnswers({ original, scope }: FieldNode, scopeManager: ScopeManager): void {
  const fields = fieldIterator([original], undefined, {
    canDive: isContainer,
    canIterate: (each) => !isContainer(each) && each.type !== FieldType.ActionGroup,
  });
  for (const { field } of fields) {
    const { identifier } = field;
    const holders = identifier ? [...answerHolders(scope, identifier)] : [];
    const shown = holders.filter((holder) => holder.shown());
    const automatic = scopeManager.fields.find(field)?.rules?.automaticValue;
    // Another question for the same answer keeps what the user gave, but fills in an automatic value of its own.
    const isAutomatic = automatic !== undefined && patternUtil.isEqual(automatic, scope[identifier!]);
    if (shown.length && !(isAutomatic && shown.some((holder) => holder.original.autofill))) continue;
    if (identifier && scope[identifier] != null) scope[identifier] = undefined;
    holders.forEach((holder) => holder.follow(undefined));
    const control = scopeManager.getControl(field);
    // Its items are gone with the list.
    if (field.type === FieldType.Repeat) control?.updateValueAndValidity();
    else control?.reset();
    shown.forEach((holder) => holder.rules?.fill());
  }
}
