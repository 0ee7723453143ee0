/*
 * Prepares what is needed to edit one claim: its label, the kind of input, the matching options
 * and the answers for yes and no. Text typed by the user enters through the search method into a
 * signal, and the options found are computed from it. The value itself lives in the control that
 * the base class provides.
 */
import { Component, computed, input, inputBinding, signal } from '@angular/core';
import { SaidByField } from '@library/controls/error/said-by-field';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Chips } from '@library/inputs/chips/chips';
import { Select } from '@library/inputs/select/select';
import { ValueInput, ValueInputLink } from '@library/inputs/value-input/value-input';
import { valueInputs } from '@library/inputs/value-input/value-inputs';
import { TranslatePipe } from '@ngx-translate/core';
import { ClaimConfig, FieldType } from '@sdk';
import { RequiredMark } from '../required-mark';

/** One claim of a user, in the input that its kind has. */
@Component({
  selector: 'kn-claim-field',
  imports: [Chips, RequiredMark, SaidByField, Select, TranslatePipe, ValueInput],
  templateUrl: './claim-field.html',
  providers: [provideValueAccessor(() => ClaimField)],
})
export class ClaimField extends KnControlValueAccessor {
  readonly claimConfig = input.required<ClaimConfig>();
  readonly note = input<string>();

  protected readonly types = FieldType;
  protected readonly keys = SharedTermsTK;
  /**
   * An empty label counts as missing, too, and gives way to the claim type.
   */
  protected readonly label = computed(() => this.claimConfig().label || this.claimConfig().type);
  protected readonly members = computed(() => ({ label: this.label() }));
  /** What has no input of its own is text. */
  protected readonly type = computed(() => {
    const { valueType } = this.claimConfig();
    return valueType in valueInputs ? valueType : FieldType.Text;
  });
  /**
   * The function reads the control when the binding is evaluated, so the control need not be there
   * yet when this field is initialised.
   */
  protected readonly link: ValueInputLink = { bindings: [inputBinding('control', () => this.control)] };

  /** The chips await new options each time that they ask, also for the same text. */
  private readonly text = signal('', { equal: () => false });
  /**
   * The filter makes a new array on each run, so asking again with the same text still produces a
   * new value. Case and outer spaces are ignored: " SOU " finds South.
   */
  protected readonly found = computed(() => {
    const text = this.text().trim().toLowerCase();
    return (this.claimConfig().options ?? []).filter(({ display }) => display.toLowerCase().includes(text));
  });

  /**
   * Must stay above the answers, whose initialiser already calls it.
   */
  private readonly say = injectText();
  /**
   * The ids are real booleans, so choosing No can store false and not a text.
   */
  protected readonly answers = [
    { id: true, display: this.say(CommonTK.YesLabel) },
    { id: false, display: this.say(CommonTK.NoLabel) },
  ];

  protected search(text?: string): void {
    this.text.set(text ?? '');
  }
}
