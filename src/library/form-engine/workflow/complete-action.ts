import { Injector } from '@angular/core';
import { FieldType, FormData, isDictionary, isNotNull } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { isBlank } from '@library/foundation/records/is-blank';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { carryAnswers } from '../field-node/answer';
import { isCounted } from '../field-node/counted-record';
import { FormServiceProviders } from '../form/form-service-providers';
import { startForm } from '../form/start-form';
import { Scope } from '../scope/scope';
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
  const scopeManager = injector.get(ScopeManager);
  scopeManager.hasInputs = false;
  startForm(injector, definition, record);
  leaveOutHidden(scopeManager, live);
  scopeManager.fields.end();
  injector.destroy();
}

/** What the action's answers hide goes with them. What was hidden before stays as it was stored. */
function leaveOutHidden({ scope, fields }: ScopeManager, live: Scope): void {
  for (const { original, items } of fields.all) {
    const { identifier } = original;
    if (!identifier) continue;
    const isHiddenNow = !isCounted(scope, identifier) && isCounted(live, identifier);
    if (isHiddenNow && fields.mayAnswer(original)) scope[identifier] = undefined;
    const former = [live[identifier]].flat();
    items?.all().forEach(({ scopeManager, record }) => {
      const same = former.filter(isDictionary).find(({ _id }) => _id === record['_id']);
      if (same) leaveOutHidden(scopeManager, same);
    });
  }
}

function sectionAnswers({ fields }: RuntimeDefinition): Set<string> {
  const isOutside = ({ type }: RuntimeField) => type !== FieldType.ActionGroup && type !== FieldType.Repeat;
  const asked = fieldIterator(fields, undefined, { canDive: isOutside });
  return new Set([...asked].map(({ field }) => field.identifier).filter(isNotNull));
}
