/*
 * Shows the strength of the control's password as a word and a bar. `strength` is computed from
 * the value, and `strengthWidth` from its score; while there is no strength, only the label is
 * drawn.
 */
import { Component, computed, inject, input } from '@angular/core';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { TranslatePipe } from '@ngx-translate/core';
import { PasswordService } from '../password/password-service';

/**
 * Scores start at 0, so there are five steps.
 */
const highestScore = 4;

/** How strong a control's password is; the class `hidden` on it leaves no trace. */
@Component({
  selector: 'kn-password-indicator',
  imports: [TranslatePipe],
  template: `
    <div class="rating" role="status">
      <strong>{{ label() || (keys.PasswordStrengthLabel | translate) }}</strong>
      <span>{{ strength()?.label }}</span>
    </div>
    @if (strength(); as strength) {
      <div class="bar indicator--{{ strength.score }}" [style.width]="strengthWidth()"></div>
    }
  `,
  styleUrl: './password-indicator.css',
  providers: [provideValueAccessor(() => PasswordIndicator)],
})
export class PasswordIndicator extends KnControlValueAccessor<string> {
  /**
   * When missing or empty, the translated default label takes its place.
   */
  readonly label = input<string>();

  private readonly passwords = inject(PasswordService);

  protected readonly strength = computed(() => this.passwords.getStrength(this.value));
  /**
   * One is added to both sides so that score 0 is still visible: score 0 gives 1/5, or 20%, score
   * 2 gives 60% and score 4 the full width.
   */
  protected readonly strengthWidth = computed(() => {
    const strength = this.strength();
    return strength ? `${((strength.score + 1) / (highestScore + 1)) * 100}%` : '0';
  });

  protected readonly keys = CommonTK;
}
