import { Injector } from '@angular/core';
import { FormData } from '@sdk';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { SettlingQueue } from '../behaviours/settling-queue';
import { Answers } from '../field-node/answers';
import { FormRevisionService } from '../revisions/form-revision-service';
import { ScopeManager } from '../scope/scope-manager';
import { WorkflowService } from '../workflow/workflow-service';
import { FormService } from './form-service';

/** Starts the form's services on a record, each after those that it asks. */
export function startForm(
  injector: Injector,
  definition: RuntimeDefinition,
  formData: FormData,
  disabled = false,
  /** What is known of them when the form goes on with a record. */
  answers = new Answers(),
): void {
  const scopeManager = injector.get(ScopeManager);
  // Other programs store records that no form has opened.
  scopeManager.isNew = !formData._openedAt && !formData._rev;
  formData._openedAt ??= FormFunctions.getUTCTime();
  scopeManager.scope = formData;
  scopeManager.answers = answers;
  injector.get(FormService).init(definition, disabled);
  scopeManager.init(definition);
  injector.get(WorkflowService).init(definition, formData);
  // Nobody sees them in a copy that only settles.
  if (scopeManager.hasInputs) injector.get(FormRevisionService).init(formData, definition.fields);
  const queue = injector.get(SettlingQueue);
  queue.open(scopeManager, () => scopeManager.fields.openAll(definition.fields));
  // Whoever draws the form then draws it once.
  queue.settle();
}
