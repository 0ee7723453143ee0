/*
 * Shows the signature field in its states. The first field writes what it emits into a signal that
 * it shares with three others, so they follow it; the wrong one has a control instead.
 */
import { Component, signal } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Signature } from '@library/inputs/signature/signature';

@Component({
  selector: 'kv-signatures-exhibit',
  imports: [Signature],
  template: `
    <div class="columns">
      <kn-signature label="Signature" [value]="picture()" (valueChange)="picture.set($event)" />
      <kn-signature label="The same, from outside" [value]="picture()" />
      <kn-signature label="Wrong" [control]="wrong" />
      <kn-signature label="Disabled" [value]="picture()" disabled="true" />
      <kn-signature class="warning" label="Warning" [value]="picture()" />
    </div>
  `,
  styleUrl: './exhibit.css',
})
export class SignaturesExhibit {
  /**
   * Undefined until the first field emits.
   */
  protected readonly picture = signal<string | undefined>(undefined);
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    this.wrong.markAsTouched();
  }
}
