/*
 * Sets out the fields for text, e-mail, web address, phone and notes in their states: empty,
 * filled, wrong, disabled, with a warning or an outside error, and in the layouts chosen by class.
 * Most values stand in the template itself; the class holds just what several fields share.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Icon } from '@library/kit/icon/icon';
import { Email } from '@library/inputs/text/email';
import { Phone } from '@library/inputs/text/phone';
import { Text } from '@library/inputs/text/text';
import { Url } from '@library/inputs/text/url';
import { Textarea } from '@library/inputs/textarea/textarea';

@Component({
  selector: 'kv-texts-exhibit',
  imports: [Email, Icon, Phone, Text, Textarea, Url],
  template: `
    <div class="columns">
      <kn-text label="Site" placeholder="Name of the site" />
      <kn-text label="Filled" value="North harbour, quay 4" />
      <kn-text label="Wrong" [control]="wrong" />
      <kn-text label="Disabled" value="Can't be changed" disabled="true" />
      <kn-text label="With an action" value="4006381333931">
        <button type="button" class="kn-action" actions aria-label="Scan"><kn-icon name="barcode" /></button>
      </kn-text>
      <kn-email label="E-mail" value="site.office@korvane.example" />
      <kn-url label="Website" placeholder="https://" />
      <kn-phone label="Phone" value="+39 06 555 0100" />
      <kn-textarea label="Notes" placeholder="What happened?" />
      <kn-textarea label="Notes, filled" [value]="notes" />
      <kn-textarea label="Notes, wrong" [control]="wrong" />
      <kn-textarea label="Notes, disabled" [value]="notes" disabled="true" />
      <kn-text class="warning" label="Warning" value="Checked by the platform" />
      <kn-text class="external-error" label="External error" value="Refused by the platform" />
      <kn-text class="floating" label="Floating" />
      <kn-text class="floating" label="Floating, filled" value="North harbour" />
      <kn-text class="table-cell" label="Table cell" value="In a table" />
      <kn-text class="table-cell" label="Table cell" [control]="wrong" />
    </div>
    <kn-text class="inline" label="Inline" value="Beside its label" />
    <kn-text class="centered" label="Centred" value="In the middle" />
  `,
  styleUrl: './exhibit.css',
})
export class TextsExhibit {
  /**
   * Keeps a blank line in the middle and a line break at the end, so the filled and the disabled
   * textarea both have to deal with several lines.
   */
  protected readonly notes = 'Two pallets arrived wet.\n\nThe driver took photos; the seals were whole.\n';
  /**
   * Shared by a text field, a textarea and a table cell. The validator doesn't look at the value,
   * so typing in one of them leaves the error in place.
   */
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    // Puts all three in the touched state from the start.
    this.wrong.markAsTouched();
  }
}
