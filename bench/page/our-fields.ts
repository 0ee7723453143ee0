/*
 * Draws a form with the library's own controls, one required input for each name. OurForm creates
 * the controls and hands them down; OurField keeps the typed value and decides whether its input
 * is shown; OurInput ties the control to the page's input and the error line. Every tenth field
 * also gets the control before it and follows its value.
 */
import { Component, computed, input, OnInit, output, signal } from '@angular/core';
import { Validators } from '@angular/forms';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { ValueChangeListener } from '@library/controls/value-change-listener';

@Component({
  selector: 'bench-our-input',
  imports: [ErrorLine, NativeControl],
  template: `
    <label>{{ name() }} <input [knControl]="control" /></label>
    <kn-error [control]="control" />
  `,
  providers: [provideValueAccessor(() => OurInput)],
})
export class OurInput extends KnControlValueAccessor<string> {
  readonly name = input.required<string>();
  override readonly valueChange = output<string | undefined>();
}

@Component({
  selector: 'bench-our-field',
  imports: [OurInput, ValueChangeListener],
  template: `
    @if (isShown()) {
      <bench-our-input [name]="name()" [control]="control()" [knValueChange]="keep" />
    }
  `,
})
export class OurField implements OnInit {
  readonly name = input.required<string>();
  readonly control = input.required<KnControl>();
  /**
   * Set for every tenth field: field9 gets the control of field8. The others get undefined and
   * stay shown.
   */
  readonly shownWith = input<KnControl>();
  readonly isShown = signal(true);
  readonly record: Record<string, unknown> = {};
  /**
   * The template passes this on as a value, so it is an arrow function that keeps its this.
   */
  readonly keep = (value: string | undefined) => void (this.record[this.name()] = value);

  ngOnInit(): void {
    const control = this.control();
    const condition = this.shownWith();
    if (!condition) return;
    const show = () => {
      // Only a change between empty and filled matters. Going from "1" to "2" leaves the control
      // and the signal alone.
      if (!!condition.value === control.enabled) return;
      if (condition.value) control.enable();
      else control.disable();
      this.isShown.set(!!condition.value);
    };
    // Applies the value that is there already; the registration below passes the same function on
    // for later updates.
    show();
    condition.registerOnValueUpdate(this, show);
  }
}

@Component({
  selector: 'bench-our-form',
  imports: [OurField],
  template: `
    @for (name of names(); track name; let index = $index) {
      <bench-our-field
        [name]="name"
        [control]="controls()[name]"
        [shownWith]="index % 10 === 9 ? controls()[names()[index - 1]] : undefined"
      />
    }
  `,
})
export class OurForm {
  readonly names = input.required<string[]>();
  /**
   * The template reads this for each row. Being computed, it returns the same controls until the
   * names change, so a field and its follower share one instance.
   */
  readonly controls = computed(() => {
    const controls = Object.fromEntries(
      this.names().map((name) => [name, new KnControl(Validators.required)]),
    );
    // The fields take the controls themselves, so no reference to the group is handed on.
    new KnControlGroup(controls);
    return controls;
  });
}
