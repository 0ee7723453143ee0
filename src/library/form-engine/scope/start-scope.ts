import { Injector } from '@angular/core';
import { FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { SettlingQueue } from '../behaviours/settling-queue';
import { FormDebugger } from '../debugger/form-debugger';
import { Answers } from '../field-node/answers';
import { Scope } from './scope';
import { ScopeManager } from './scope-manager';

/**
 * Starts a scope of its own for one item of a repeat, or for the answers to an action. Its controls hang in the tree
 * of the form until the injector ends; without a parent they stand alone.
 */
export function startScope(
  injector: Injector,
  field: RuntimeField,
  record: Scope,
  parent: ScopeManager | null = injector.get(ScopeManager, null, { skipSelf: true }),
  answers = new Answers(),
): ScopeManager {
  const scopeManager = injector.get(ScopeManager);
  scopeManager.scope = record;
  scopeManager.answers = answers;
  if (field.type === FieldType.Repeat) scopeManager.seed = record;
  scopeManager.init(field, parent ?? undefined);
  injector.get(FormDebugger, null)?.updateValidators(scopeManager.control);
  injector.get(SettlingQueue).open(scopeManager, () => scopeManager.fields.openAll(field.fields));
  return scopeManager;
}
