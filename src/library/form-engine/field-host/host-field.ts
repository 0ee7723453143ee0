import { Injector } from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldTypeComponent } from '../behaviours/field-type-component';
import { FormFieldService } from '../behaviours/form-field-service';
import { HostedField } from '../behaviours/hosted-field';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { isSection } from '../workflow/sections';
import { WorkflowService } from '../workflow/workflow-service';
import { createControl } from './create-control';

export interface FieldPlace {
  /** Provides the field's own `FormFieldService`, within that of the enclosing field. */
  injector: Injector;
  /** The record that holds the field's value. */
  scope: Scope;
  /** Whether the user fills it in there. */
  hasInput?: boolean;
}

/** Gives a field its place in a form and starts its rules, whatever shows it. */
export function hostField(
  field: RuntimeField,
  { injector, scope, hasInput }: FieldPlace,
  component: FieldTypeComponent = {},
): HostedField {
  const control = injector.get(ScopeManager).getControl(field) ?? createControl(field.type);
  const isClosed = isSection(field) && !injector.get(WorkflowService).isOpen(field);
  const host = new HostedField(field, component, control, isClosed);
  host.scope = scope;
  injector.get(FormFieldService).init(host, hasInput);
  return host;
}
