import { InjectionToken, Type } from '@angular/core';

/** A component that shows one kind of display value, given to its input `data`. */
export interface DataDisplayComponentType extends Type<unknown> {
  isDataAccepted(value: unknown): boolean;
}

/** Chooses the component that shows a display value; parts of a page may bind their own. */
export interface DataDisplayComponentRegistry {
  /** Adapts a value before its component is chosen. */
  preDataTransform(value: unknown): unknown;
  get(value: unknown): DataDisplayComponentType | undefined;
}

export const DataDisplayComponentRegistry = new InjectionToken<DataDisplayComponentRegistry>(
  'DataDisplayComponentRegistry',
);

/** For the cells of tables. */
export const DataDisplayTableComponentRegistry = new InjectionToken<DataDisplayComponentRegistry>(
  'DataDisplayTableComponentRegistry',
);
