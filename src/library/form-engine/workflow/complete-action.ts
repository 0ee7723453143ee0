import { Injector } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { FieldType, FormData, isNotNull } from '@sdk';
import { filter, firstValueFrom } from 'rxjs';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { isBlank } from '@library/foundation/records/is-blank';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { SettlingQueue } from '../behaviours/settling-queue';
import { Answers } from '../field-node/answers';
import { FormService } from '../form/form-service';
import { FormServiceProviders } from '../form/form-service-providers';
import { startForm } from '../form/start-form';
import { ScopeManager } from '../scope/scope-manager';
import { actionAnswers } from './action-answers';

/** The record to send, and what the form knows of its answers when it goes on with it. */
export interface CompletedAction {
  record: FormData;
  answers: Answers;
}

/**
 * Lets what an action has asked for act as any answer does, in a copy of the form that nobody sees: some questions go
 * by it, others are there again, and what is bound to it follows. An answer left blank leaves what a section holds
 * under the same name.
 */
export async function completeAction(
  form: Injector,
  definition: RuntimeDefinition,
  answered: FormData,
  action: RuntimeField,
): Promise<CompletedAction> {
  const { scope: live, answers } = form.get(ScopeManager);
  const former: FormData = JSON.parse(JSON.stringify(live));
  // Answers may have arrived in the form while the action asked: only its step is taken from there.
  const step = Object.entries(answered).filter(([name]) => name.startsWith('_'));
  const record: FormData = { ...former, ...Object.fromEntries(step), _state: former._state };

  const injector = Injector.create({ providers: FormServiceProviders, parent: form });
  const scopeManager = injector.get(ScopeManager);
  scopeManager.hasInputs = false;
  startForm(injector, definition, record, false, answers.copy());
  const inSections = sectionAnswers(definition);
  for (const name of actionAnswers(action)) {
    if (!isBlank(answered[name]) || !inSections.has(name)) scopeManager.answer(name, answered[name]);
  }
  scopeManager.fields.judge();
  await rest(injector);
  scopeManager.fields.end();
  injector.destroy();
  return { record: { ...record, _state: answered._state }, answers: scopeManager.answers };
}

/** Also what is still looked up belongs to the record. */
async function rest(injector: Injector): Promise<void> {
  const queue = injector.get(SettlingQueue);
  const { tokensInProgress } = injector.get(FormService);
  queue.settle();
  while (tokensInProgress().size) {
    await firstValueFrom(toObservable(tokensInProgress, { injector }).pipe(filter(({ size }) => !size)));
    queue.settle();
  }
}

function sectionAnswers({ fields }: RuntimeDefinition): Set<string> {
  const isOutside = ({ type }: RuntimeField) => type !== FieldType.ActionGroup && type !== FieldType.Repeat;
  const asked = fieldIterator(fields, undefined, { canDive: isOutside });
  return new Set([...asked].map(({ field }) => field.identifier).filter(isNotNull));
}
