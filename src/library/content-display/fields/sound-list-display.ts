/*
 * Puts a player in place for each sound that has an address; an entry without one leaves an empty
 * block. The browser is asked to load nothing ahead, and a sound without a title is announced by
 * the label of the field.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ListDisplay } from './list-display';
import { PublishedFile } from './file-list-display';

@Component({
  selector: 'kn-sound-list-display',
  imports: [TranslatePipe],
  template: `
    @for (sound of items(); track $index) {
      <div>
        @if (sound.url) {
          <audio controls preload="none" [src]="sound.url" [attr.aria-label]="sound.title || field()?.label">
            <span [innerHTML]="keys.BrowserNotSupportAudio | translate"></span>
          </audio>
        }
      </div>
    }
  `,
  styles: `
    audio {
      display: block;
      width: 100%;
      max-width: 30rem;
    }
  `,
})
export class SoundListDisplay extends ListDisplay<PublishedFile> {
  /**
   * Gives the template the key of the text inside the player.
   */
  protected readonly keys = SharedTermsTK;
}
