import type { Type } from '@angular/core';
import { InjectionToken } from '@angular/core';
import type { FieldType } from '@sdk';

export enum ComponentRegistryType {
  /** Its components only show a value. */
  Display,
  /** Its components edit their field's control. */
  Input,
}

export interface ComponentRegistryOptions {
  tags?: string[];
  /** Whether the field's section is active in the workflow. */
  isActive?: boolean;
  parent?: { type: FieldType };
  isDataSourceMappingField?: boolean;
}

/** Chooses the component that shows or edits a field. */
export interface ComponentRegistry {
  readonly type: ComponentRegistryType;
  get(type: FieldType, options?: ComponentRegistryOptions): Type<unknown> | null | undefined;
}

export const ComponentRegistry = new InjectionToken<ComponentRegistry>('ComponentRegistry');
