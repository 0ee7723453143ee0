/*
 * Chooses components for paper by overriding a few field types and leaving the others to the
 * registries used on screen. One class serves forms, the other the description lists of summed-up
 * sections.
 */
import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import { ComponentRegistryOptions } from '@library/foundation/forms/component-registry';
import { FieldGroup } from '@library/form-engine/containers/field-group/field-group';
import { KnFormComponentRegistry } from '../registries/kn-form-component-registry';
import { KnFormDescriptionListRegistry } from '../registries/kn-form-description-list-registry';
import { FieldMessage } from './field-message';
import { SignatureDisplay } from './signature-display';

/**
 * Types that are absent here fall through to the base class. Step and Stepper are listed so that
 * they become plain groups even when the options say `isActive: true`, where the base class may
 * choose otherwise.
 */
const printed: Partial<Record<FieldType, Type<unknown>>> = {
  [FieldType.Signature]: SignatureDisplay,
  [FieldType.Content]: FieldMessage,
  [FieldType.Step]: FieldGroup,
  [FieldType.Stepper]: FieldGroup,
};

/** What shows each type of field on paper. */
@Service()
export class KnPrintFormComponentRegistry extends KnFormComponentRegistry {
  override get(type: FieldType, options?: ComponentRegistryOptions): Type<unknown> {
    return printed[type] ?? super.get(type, options);
  }
}

/** The same in sections that are summed up. */
@Service()
export class KnPrintFormDescriptionListRegistry extends KnFormDescriptionListRegistry {
  override get(type: FieldType, options?: ComponentRegistryOptions): Type<unknown> {
    return type === FieldType.Content ? FieldMessage : super.get(type, options);
  }
}
