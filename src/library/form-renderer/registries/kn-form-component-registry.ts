import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import {
  ComponentRegistry,
  ComponentRegistryOptions,
  ComponentRegistryType,
} from '@library/foundation/forms/component-registry';
import { ActionGroup } from '@library/form-engine/containers/action-group/action-group';
import { FieldGroup } from '@library/form-engine/containers/field-group/field-group';
import { Section } from '@library/form-engine/containers/section/section';
import { Separator } from '@library/form-engine/containers/separator/separator';
import { FieldValueInput } from '../field-value-input/field-value-input';

/** What edits each type of field. */
const components: Partial<Record<FieldType, Type<unknown>>> = {
  [FieldType.Section]: Section,
  [FieldType.Group]: FieldGroup,
  [FieldType.ActionGroup]: ActionGroup,
  [FieldType.Separator]: Separator,
  [FieldType.Text]: FieldValueInput,
};

@Service()
export class KnFormComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Input;

  get(type: FieldType, { isActive }: ComponentRegistryOptions = {}): Type<unknown> | undefined {
    const isStep = type === FieldType.Stepper || type === FieldType.Step;
    return isStep && isActive !== true ? FieldGroup : components[type];
  }
}
