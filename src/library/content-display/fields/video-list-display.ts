/*
 * Puts a player in place for each video that has an address and passes over the others. What a
 * player loads ahead depends on the near-screen directive, which the template reads as `place`.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { NearScreen } from '@library/kit/near-screen/near-screen';
import { ListDisplay } from './list-display';
import { PublishedFile } from './file-list-display';

export interface PublishedVideo extends PublishedFile {
  /** Of the picture that stands in its place until it plays. */
  thumbUrl?: string;
}

/**
 * Away from the screen a video has neither poster nor preload. Near it, one with a `thumbUrl` gets
 * that poster and still preloads nothing, while one without gets its metadata loaded.
 */
@Component({
  selector: 'kn-video-list-display',
  imports: [NearScreen, TranslatePipe],
  template: `
    @for (video of items(); track $index) {
      @if (video.url) {
        <video
          controls
          playsinline
          knNearScreen
          #place="knNearScreen"
          [preload]="place.isNear() && !video.thumbUrl ? 'metadata' : 'none'"
          [src]="video.url"
          [attr.poster]="place.isNear() ? video.thumbUrl : null"
          [attr.aria-label]="video.title || field()?.label"
        >
          <span [innerHTML]="keys.BrowserNotSupportVideo | translate"></span>
        </video>
      }
    }
  `,
  styles: `
    video {
      display: block;
      width: 99%;
      aspect-ratio: 16 / 9;
    }
  `,
})
export class VideoListDisplay extends ListDisplay<PublishedVideo> {
  /**
   * Gives the template the key of the text inside the player.
   */
  protected readonly keys = SharedTermsTK;
}
