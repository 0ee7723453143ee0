import { Type } from '@angular/core';
import { FieldType } from '@sdk';
import {
  ComponentRegistry,
  ComponentRegistryOptions,
  ComponentRegistryType,
} from '@library/foundation/forms/component-registry';
import { FieldDescription } from '../field-description/field-description';

/** Describes fields of every type; registries that show some of them otherwise derive from it. */
export class FieldDescriptionComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(_type: FieldType, _options?: ComponentRegistryOptions): Type<unknown> {
    return FieldDescription;
  }
}
