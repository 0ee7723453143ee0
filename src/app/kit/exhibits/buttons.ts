/*
 * Shows the button styles side by side, in their sizes, with an icon and disabled. It has no
 * state: the template loops over lists of class names, and each entry serves as the class, as part
 * of the heading for kn-button, and as the key that the loop tracks.
 */
import { Component } from '@angular/core';
import { Icon } from '@library/kit/icon/icon';

/**
 * Entries within a list must differ, as they are its keys. The empty one shows the plain style,
 * and "secondary error" sets two classes at once.
 */
@Component({
  selector: 'kv-buttons-exhibit',
  imports: [Icon],
  template: `
    <p>src/library/kit/theme/buttons.css</p>
    @for (kind of ['', 'secondary', 'tertiary', 'error', 'secondary error']; track kind) {
      <section>
        <h2>kn-button {{ kind }}</h2>
        <button type="button" class="kn-button small {{ kind }}">Small</button>
        <button type="button" class="kn-button {{ kind }}">Submit report</button>
        <button type="button" class="kn-button {{ kind }}"><kn-icon name="upload" />Upload</button>
        <button type="button" class="kn-button large {{ kind }}">Large</button>
        <button type="button" class="kn-button {{ kind }}" disabled>Disabled</button>
      </section>
    }
    <section>
      <h2>kn-action</h2>
      @for (kind of ['small', '', 'large', 'small primary', 'primary', 'large primary']; track kind) {
        <button type="button" class="kn-action {{ kind }}" aria-label="Add"><kn-icon name="add" /></button>
      }
      <button type="button" class="kn-action" aria-label="Add" disabled><kn-icon name="add" /></button>
    </section>
  `,
  styleUrl: './exhibit.css',
})
export class ButtonsExhibit {}
