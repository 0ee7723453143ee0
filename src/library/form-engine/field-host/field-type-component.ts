import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../scope/scope';

export type CssClasses = string | string[] | null;

/** What the host of a field sets on a component that a registry gives, unless it is a `FieldView`. */
export interface FieldTypeComponent {
  field?: RuntimeField;
  content?: unknown;
  /** The record that holds the field's value under its identifier. */
  scope?: Scope;
  control?: LinkedControl | null;
  cssClass?: CssClasses;
  /** Shown after the label. */
  suffix?: string;
  /** Emits each value that the user gives. */
  contentChange?: { emit(value: unknown): void };
  /** Of a choice, as its data source gives them. */
  options?: unknown[];
  /** Offered after a request failed that may succeed later. */
  retry?(): void;
}
