/*
 * Chooses the component registry for a section: the description list if the workflow calls the
 * host's field a summary, otherwise the form's. It injects, so it has to run as a provider
 * factory.
 */
import { inject } from '@angular/core';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import { FieldHost } from '../../field-host/field-host';
import { FormComponentRegistry, FormDescriptionListRegistry } from '../../form/form-component-registries';
import { WorkflowService } from '../../workflow/workflow-service';

/** Of the section around it. */
export function sectionRegistry(): ComponentRegistry {
  const isSummary = inject(WorkflowService).isSummary(inject(FieldHost).field());
  return inject(isSummary ? FormDescriptionListRegistry : FormComponentRegistry);
}
