/*
 * Looks up the input component for a field type, with one exception: steps depend on whether
 * stepping is active.
 */
import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import {
  ComponentRegistry,
  ComponentRegistryOptions,
  ComponentRegistryType,
} from '@library/foundation/forms/component-registry';
import { FieldGroup } from '@library/form-engine/containers/field-group/field-group';
import { FieldValueInput } from '../field-value-input/field-value-input';
import { fieldComponents } from './field-components';

/** What asks for the answer of each type of field. */
@Service()
export class KnFormComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Input;

  get(type: FieldType, { isActive }: ComponentRegistryOptions = {}): Type<unknown> {
    const isStep = type === FieldType.Stepper || type === FieldType.Step;
    // Anything but true counts as inactive, also a call without options: the steps then show as
    // plain groups.
    if (isStep && isActive !== true) return FieldGroup;
    // A type without a row gets the plain value input.
    const [input] = fieldComponents[type] ?? [FieldValueInput];
    return input;
  }
}
