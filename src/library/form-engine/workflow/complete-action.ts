import { Injector } from '@angular/core';
import { FieldType, FormData, isNotNull } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { carryAnswers } from '../field-node/answer';
import { FormServiceProviders } from '../form/form-service-providers';
import { startForm } from '../form/start-form';
import { ScopeManager } from '../scope/scope-manager';
import { actionAnswers } from './action-answers';

/**
 * The record to send, once an action's questions are answered in a copy of the live one: those left blank leave the
 * answer that a section holds under the same name, and what is bound to the others follows them.
 */
export function completeAction(
  injector: Injector,
  definition: RuntimeDefinition,
  live: FormData,
  answered: FormData,
  action: RuntimeField,
): FormData {
  const inSections = sectionAnswers(definition);
  const record: FormData = { ...answered, _state: live._state };
  for (const name of actionAnswers(action)) {
    if (isBlank(record[name]) && inSections.has(name)) record[name] = live[name];
  }
  settle(injector, definition, live, record);
  return { ...record, _state: answered._state };
}

/** In a form that nobody sees, where nothing is filled in but what follows from the record. */
function settle(parent: Injector, definition: RuntimeDefinition, live: FormData, record: FormData): void {
  const injector = Injector.create({ providers: FormServiceProviders, parent });
  carryAnswers(live, record);
  injector.get(ScopeManager).hasInputs = false;
  startForm(injector, definition, record);
  injector.get(ScopeManager).fields.end();
  injector.destroy();
}

function sectionAnswers({ fields }: RuntimeDefinition): Set<string> {
  const isOutside = ({ type }: RuntimeField) => type !== FieldType.ActionGroup && type !== FieldType.Repeat;
  const asked = fieldIterator(fields, undefined, { canDive: isOutside });
  return new Set([...asked].map(({ field }) => field.identifier).filter(isNotNull));
}

const isBlank = (value: unknown) =>
  ValidatorFunctions.isEmpty(value) || (Array.isArray(value) && !value.length);
