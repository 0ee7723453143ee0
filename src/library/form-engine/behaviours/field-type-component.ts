import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../scope/scope';

export type CssClasses = string | string[] | null;

/** What the host of a field sets on the component that a registry gives. */
export interface FieldTypeComponent {
  /** A variation replaces it by the same field with another presentation. */
  field?: RuntimeField;
  content?: unknown;
  /** The record that holds the field's value under its identifier. */
  scope?: Scope;
  control?: LinkedControl;
  cssClass?: CssClasses;
  /** Shown after the label. */
  suffix?: string;
  /** Emits each value that the user gives. */
  contentChange?: { emit(value: unknown): void };
  /** Of a choice, as its data source gives them. */
  options?: unknown[];
  /** Finds out which value a computed one stands for, and has it written, or leaves the choice to the user. */
  takeComputed?(value: unknown, write: (value: unknown) => void): void;
  /** Offered after a request failed that may succeed later. */
  retry?(): void;
}
