/*
 * Draws the form with Angular's reactive controls alone, as a measure for the library's. PlainForm
 * builds one group of required controls from the names, and each PlainField shows its control with
 * a label and a message. Every tenth field is shown only while the one before it has a value.
 */
import { Component, computed, input, OnInit, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

@Component({
  selector: 'bench-plain-field',
  imports: [ReactiveFormsModule],
  template: `
    @if (isShown()) {
      <label>{{ name() }} <input [formControl]="control()" /></label>
      @if (control().touched && control().invalid) {
        <div>Required, please complete</div>
      }
    }
  `,
})
export class PlainField implements OnInit {
  readonly name = input.required<string>();
  readonly control = input.required<FormControl>();
  readonly shownWith = input<FormControl>();
  readonly isShown = signal(true);

  ngOnInit(): void {
    const control = this.control();
    const show = (value: unknown) => {
      if (!!value === control.enabled) return;
      // A disabled control does not count towards the group's validity, so a hidden required field
      // cannot make the group invalid.
      if (value) control.enable();
      else control.disable();
      this.isShown.set(!!value);
    };
    const condition = this.shownWith();
    if (!condition) return;
    // valueChanges reports later changes only. The controls begin with an empty text, so this
    // first call disables and hides field9 until field8 is filled.
    show(condition.value);
    condition.valueChanges.subscribe(show);
  }
}

/** The framework's reactive controls, used as its guide shows. */
@Component({
  selector: 'bench-plain-form',
  imports: [PlainField],
  template: `
    @for (name of names(); track name; let index = $index) {
      <bench-plain-field
        [name]="name"
        [control]="group().controls[name]"
        [shownWith]="index % 10 === 9 ? group().controls[names()[index - 1]] : undefined"
      />
    }
  `,
})
export class PlainForm {
  readonly names = input.required<string[]>();
  /**
   * Computed once for a list of names, so all rows read controls of the same group.
   */
  readonly group = computed(
    () =>
      new FormGroup<Record<string, FormControl>>(
        Object.fromEntries(this.names().map((name) => [name, new FormControl('', Validators.required)])),
      ),
  );
}
