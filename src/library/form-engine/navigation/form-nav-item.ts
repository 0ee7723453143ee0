import { signal } from '@angular/core';
import { FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';

/** An entry of a form's navigation list. */
export interface FormNavItem {
  readonly label: string;
  /** Its depth in the list. */
  readonly parentCount: number;
  readonly parent?: FormNavItem;
  readonly isHeading: boolean;
  isAccented: boolean;
  isActive: boolean;
  /** Its field is on the screen. */
  isRegistered: boolean;
  isDisabled: boolean;
  hasError: boolean;
  hasSuccess: boolean;
}

export function createNavItem(field: RuntimeField, parent: FormNavItem | undefined): FormNavItem {
  return drawn<FormNavItem>({
    label: field.shortLabel || field.label || '',
    parentCount: parent ? parent.parentCount + 1 : 0,
    parent,
    isHeading: field.type === FieldType.Stepper,
    isAccented: false,
    isActive: false,
    isRegistered: false,
    isDisabled: false,
    hasError: false,
    hasSuccess: false,
  });
}

/** A record that draws anew what has read it whenever somebody assigns a member. */
function drawn<T extends object>(record: T): T {
  for (const [name, value] of Object.entries(record)) {
    const member = signal(value);
    Object.defineProperty(record, name, { get: member, set: member.set, enumerable: true });
  }
  return record;
}
