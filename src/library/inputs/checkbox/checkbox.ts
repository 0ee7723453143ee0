/*
 * Joins a native check box to the library's controls: the base class brings the control and its
 * value, and the box shares its wrapper with the radio inputs. The host carries classes for its
 * state, and an error is marked only while the box is enabled.
 */
import { Component, input, output } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl, isTicked } from '@library/controls/native-control';
import { RadioInputWrapper } from '../radio/radio-input-wrapper';

/** Yes or no, as a box to tick. */
@Component({
  selector: 'kn-checkbox',
  imports: [ErrorLine, NativeControl, RadioInputWrapper],
  templateUrl: './checkbox.html',
  providers: [provideValueAccessor(() => Checkbox)],
  host: {
    class: 'kn-input',
    '[attr.id]': 'null',
    '[class.error]': 'control.showError && !disabled',
    '[class.disabled]': 'disabled',
  },
})
export class Checkbox extends KnControlValueAccessor<boolean> {
  /**
   * The host binds its own id attribute to null, so an id written on the tag doesn't stay on the
   * outer element.
   */
  readonly id = input<string>();
  readonly name = input<string>();
  readonly label = input<string>();
  /** Markdown, in place of the label. */
  readonly content = input<string>();

  override readonly valueChange = output<boolean | undefined>();
  readonly touchedChange = output<boolean>();

  /**
   * A template reaches only members of its class, so the imported function is handed on here.
   */
  protected readonly isTicked = isTicked;
  protected readonly icon = { checked: 'checkboxTick', unchecked: 'checkbox' };
}
