import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Password } from '@library/inputs/password/password';

@Component({
  selector: 'kv-passwords-exhibit',
  imports: [Password],
  template: `
    <div class="columns">
      <kn-password label="Password" placeholder="As you chose it" />
      <kn-password label="With a look at it" value="north harbour" showReveal />
      <kn-password label="Wrong" [control]="wrong" showReveal />
      <kn-password label="Disabled" value="north harbour" disabled="true" showReveal />
    </div>
  `,
  styleUrl: './exhibit.css',
})
export class PasswordsExhibit {
  protected readonly wrong = new KnControl(() => ({ message: 'The password is wrong' }));

  constructor() {
    this.wrong.markAsTouched();
  }
}
