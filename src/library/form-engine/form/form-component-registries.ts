import { InjectionToken } from '@angular/core';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';

export const FormComponentRegistry = new InjectionToken<ComponentRegistry>('FormComponentRegistry');

/** For the parts of a form that can only be read. */
export const FormDescriptionListRegistry = new InjectionToken<ComponentRegistry>(
  'FormDescriptionListRegistry',
);

export const PrintFormComponentRegistry = new InjectionToken<ComponentRegistry>('PrintFormComponentRegistry');
