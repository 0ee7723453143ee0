import { inject } from '@angular/core';
import { FormStyle } from '@sdk';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import { FieldHost } from '../../field-host/field-host';
import { FormComponentRegistry, FormDescriptionListRegistry } from '../../form/form-component-registries';
import { FormService } from '../../form/form-service';
import { WorkflowService } from '../../workflow/workflow-service';

/** Of the section around it: what the user cannot fill in now reads as a summary, where the style wants that. */
export function sectionRegistry(): ComponentRegistry {
  const field = inject(FieldHost).field();
  const formService = inject(FormService);
  const isOpen = inject(WorkflowService).isActive(field) && formService.isGranted(field);
  const isSummary = formService.style === FormStyle.Summary && !isOpen;
  return inject(isSummary ? FormDescriptionListRegistry : FormComponentRegistry);
}
