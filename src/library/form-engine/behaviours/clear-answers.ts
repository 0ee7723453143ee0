import { FieldType } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeField } from '@library/data/runtime-definition';
import { answerIn } from '../field-node/answer';
import type { FieldNode } from '../field-node/field-node';
import { ScopeManager } from '../scope/scope-manager';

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
    const answer = identifier ? answerIn(scope, identifier) : undefined;
    const holders = [...(answer?.holders ?? [])];
    const shown = holders.filter((holder) => holder.shown());
    // Another question for the same answer keeps what the user gave, but fills in an automatic value of its own.
    const isAutomatic = answer?.origin?.question === field;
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
