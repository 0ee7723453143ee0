import { FieldType } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { RuntimeField } from '@library/data/runtime-definition';
import { ScopeManager } from '../scope/scope-manager';
import { answerHolders } from './answer-holders';
import { HostedField } from './hosted-field';

/** They hold other fields, whose answers stand beside theirs in the record. */
const containerTypes = [
  FieldType.Section,
  FieldType.Group,
  FieldType.Survey,
  FieldType.Stepper,
  FieldType.Step,
];

const isContainer = ({ type }: RuntimeField) => containerTypes.includes(type);

/** Empties a field, or all the fields of a container. */
export function clearAnswers({ field, scope }: HostedField, scopeManager: ScopeManager): void {
  const fields = fieldIterator([field], undefined, {
    canDive: isContainer,
    canIterate: (each) => !isContainer(each) && each.type !== FieldType.ActionGroup,
  });
  for (const { field: each } of fields) {
    const control = scopeManager.getControl(each);
    if (each.identifier && scope[each.identifier] != null) {
      scope[each.identifier] = undefined;
      answerHolders(scope, each.identifier).forEach((holder) => (holder.content = undefined));
    }
    // The inputs of a repeat would blank its items one by one; without the list they are gone.
    if (each.type === FieldType.Repeat) control?.updateValueAndValidity();
    else control?.reset();
  }
}
