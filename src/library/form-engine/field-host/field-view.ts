import { Directive, signal } from '@angular/core';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { CssClasses, FieldTypeComponent } from '../behaviours/field-type-component';
import { Scope } from '../scope/scope';

/** The base of the components that show one field. Templates may read every member: the field's host sets them. */
@Directive()
export abstract class FieldView<Control extends LinkedControl = LinkedControl> implements FieldTypeComponent {
  private readonly shownField = signal<RuntimeField>(undefined!);
  private readonly shownContent = signal<unknown>(undefined);
  private readonly shownClass = signal<CssClasses | undefined>(undefined);

  /** These three are there before the component is drawn, and stay. */
  control!: Control;
  contentChange?: { emit(value: unknown): void };
  suffix?: string;
  scope: Scope = {};

  get field(): RuntimeField {
    return this.shownField();
  }

  set field(field: RuntimeField) {
    this.shownField.set(field);
  }

  get content(): unknown {
    return this.shownContent();
  }

  set content(content: unknown) {
    this.shownContent.set(content);
  }

  get cssClass(): CssClasses | undefined {
    return this.shownClass();
  }

  set cssClass(classes: CssClasses | undefined) {
    this.shownClass.set(classes);
  }
}
