import { Injector } from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';
import { FormDebugger } from '@library/form-engine/debugger/form-debugger';
import { Scope } from '@library/form-engine/scope/scope';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';

/** Starts the scope of one item: its controls join those of the repeat until the injector ends. */
export function startItem(injector: Injector, repeat: RuntimeField, item: Scope): ScopeManager {
  const scopeManager = injector.get(ScopeManager);
  scopeManager.scope = item;
  scopeManager.seed = item;
  scopeManager.init(repeat, injector.get(ScopeManager, undefined, { skipSelf: true }));
  injector.get(FormDebugger, null)?.updateValidators(scopeManager.control);
  return scopeManager;
}
