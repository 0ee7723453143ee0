/*
 * Shows the password inputs: plain, with a reveal button, with a strength indicator, and as a
 * whole form for creating one.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { CreatePassword } from '@library/inputs/create-password/create-password';
import { Password } from '@library/inputs/password/password';
import { PasswordAdvanced } from '@library/inputs/password-advanced/password-advanced';
import { PasswordIndicator } from '@library/inputs/password-indicator/password-indicator';

@Component({
  selector: 'kv-passwords-exhibit',
  imports: [CreatePassword, Password, PasswordAdvanced, PasswordIndicator],
  template: `
    <div class="columns">
      <kn-password label="Password" placeholder="As you chose it" />
      <kn-password label="With a look at it" value="north harbour" showReveal />
      <kn-password label="Wrong" [control]="wrong" showReveal />
      <kn-password label="Disabled" value="north harbour" disabled="true" showReveal />
      <kn-password-advanced label="New password" [control]="password" />
      <kn-password-indicator [control]="password" />
      <kn-create-password [config]="config" />
      <kn-create-password [config]="config" [submitted]="true" />
      <kn-create-password [config]="config" disabled="true" />
    </div>
  `,
  styleUrl: './exhibit.css',
})
export class PasswordsExhibit {
  /**
   * Switches on each option at once and is shared by three forms, which differ only in being
   * untouched, submitted or disabled.
   */
  protected readonly config = {
    isRequired: true,
    showOldPassword: true,
    showChangePasswordOnNextLogin: true,
    showStrengthIndicator: true,
    canGenerate: true,
    canCopy: true,
  };
  /**
   * Bound to both the advanced input and the indicator, so the indicator works from what is typed
   * next to it. Separate controls would cut that link.
   */
  protected readonly password = new KnControl();
  /**
   * Its function returns the message for any value, so typing another password does not clear it.
   */
  protected readonly wrong = new KnControl(() => ({ message: 'The password is wrong' }));

  constructor() {
    // Marks the field as visited before it is first drawn.
    this.wrong.markAsTouched();
  }
}
