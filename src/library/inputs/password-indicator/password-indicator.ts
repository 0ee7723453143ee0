import { Component, computed, inject, input } from '@angular/core';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { TranslatePipe } from '@ngx-translate/core';
import { PasswordService } from '../password/password-service';

const highestScore = 4;

/** How strong a control's password is; the class `hidden` on it leaves no trace. */
@Component({
  selector: 'kn-password-indicator',
  imports: [DataDisplayList, TranslatePipe],
  template: `
    <kn-data-display-list
      class="columns"
      role="status"
      [items]="[{ term: label() || (keys.PasswordStrengthLabel | translate), data: strength()?.label ?? '' }]"
    />
    @if (strength(); as strength) {
      <div class="bar indicator--{{ strength.score }}" [style.width]="strengthWidth()"></div>
    }
  `,
  styleUrl: './password-indicator.css',
  providers: [provideValueAccessor(() => PasswordIndicator)],
})
export class PasswordIndicator extends KnControlValueAccessor<string> {
  readonly label = input<string>();

  private readonly passwords = inject(PasswordService);

  protected readonly strength = computed(() => this.passwords.getStrength(this.value));
  protected readonly strengthWidth = computed(() => {
    const strength = this.strength();
    return strength ? `${((strength.score + 1) / (highestScore + 1)) * 100}%` : '0';
  });

  protected readonly keys = CommonTK;
}
