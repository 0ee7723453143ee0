/*
 * Picks the components for paper: forms use the third entry of the shared table, and summed-up
 * sections use the read-only components with one exception.
 */
import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import { ComponentRegistryOptions } from '@library/foundation/forms/component-registry';
import { fieldComponents } from './field-components';
import { KnFormComponentRegistry } from './kn-form-component-registry';
import { KnFormDescriptionListRegistry } from './kn-form-description-list-registry';
import { FieldMessage } from '../field-message/field-message';

/** What shows each type of field on paper. */
@Service()
export class KnPrintFormComponentRegistry extends KnFormComponentRegistry {
  override get(type: FieldType, options?: ComponentRegistryOptions): Type<unknown> {
    // The two empty places skip the input and the description. A type without a row goes to the
    // base class.
    const [, , printed] = fieldComponents[type] ?? [];
    return printed ?? super.get(type, options);
  }
}

/** The same in sections that are summed up. */
@Service()
export class KnPrintFormDescriptionListRegistry extends KnFormDescriptionListRegistry {
  override get(type: FieldType, options?: ComponentRegistryOptions): Type<unknown> {
    // The base class would give ContentInput here, as on screen.
    return type === FieldType.Content ? FieldMessage : super.get(type, options);
  }
}
