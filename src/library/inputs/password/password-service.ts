import { InjectionToken, Service, inject, signal } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { patience, toHexString } from '@sdk';
import type { strengthEstimator } from './strength-estimator';

export interface PasswordStrength {
  /** From 0, the weakest, to 4. */
  score: number;
  label: string;
}

/** Where the public service is that lists the passwords of known data breaches by the start of their digests. */
export const BreachedPasswordsAddress = new InjectionToken<string>('BreachedPasswordsAddress', {
  factory: () => 'https://api.pwnedpasswords.com/',
});

const characters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';
const generatedLength = 21;
const prefixLength = 5;
const scoreNames = [
  CommonTK.PasswordStrengthWeak,
  CommonTK.PasswordStrengthWeak,
  CommonTK.PasswordStrengthAverage,
  CommonTK.PasswordStrengthModerate,
];

/** Makes new passwords and judges those of the user. */
@Service()
export class PasswordService {
  private readonly window = inject(WindowWrapper);
  private readonly text = injectText();
  private readonly address = inject(BreachedPasswordsAddress);

  private readonly estimator = signal<typeof strengthEstimator | undefined>(undefined);
  private isLoading = false;

  async generate(): Promise<string> {
    let password: string;
    do password = this.draw();
    while (await this.hasBeenPwned(password));
    return password;
  }

  /**
   * Enters a new password in place of the user, at once: later he would not see it. Whether it is known is asked of it as
   * of any that is entered.
   */
  drawInto(control: KnControl<string>): void {
    control.markAsTouched();
    control.markAsDirty();
    control.setValue(this.draw());
  }

  /** Whether a known data breach revealed the password; false when that can't be found out. */
  async hasBeenPwned(password: string): Promise<boolean> {
    try {
      const digest = await toHexString(password);
      const url = `${this.address}range/${digest.slice(0, prefixLength)}`;
      const signal = AbortSignal.timeout(patience.dispensable);
      const response = await fetch(url, { credentials: 'omit', signal });
      return (await response.text()).includes(digest.slice(prefixLength).toUpperCase());
    } catch (error) {
      console.warn('Password pwned check failed', error);
      return false;
    }
  }

  /** Nothing while the estimator is being loaded; a template that asked is drawn anew once it is there. */
  getStrength(password: string | null | undefined): PasswordStrength | undefined {
    if (!password) return undefined;
    const score = this.estimator()?.check(password).score;
    if (score !== undefined) return { score, label: this.getStrengthLabel(score) };
    void this.loadEstimator();
    return undefined;
  }

  getStrengthLabel(score: number): string {
    return this.text(scoreNames[score] ?? CommonTK.PasswordStrengthStrong);
  }

  private draw(): string {
    const bytes = this.window.crypto.getRandomValues(new Uint8Array(generatedLength));
    return Array.from(bytes, (byte) => characters[byte % characters.length]).join('');
  }

  private async loadEstimator(): Promise<void> {
    if (this.isLoading) return;
    this.isLoading = true;
    try {
      this.estimator.set((await import('./strength-estimator')).strengthEstimator);
    } catch (error) {
      console.warn('PasswordService.getStrength: no estimator', error);
    } finally {
      this.isLoading = false;
    }
  }
}
