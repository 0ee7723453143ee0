/*
 * Lists the files of a field below its label, one entry for each, under any of three element
 * names. The type of the field, not the name of the element, decides how a file is drawn: sounds
 * and videos go to their players, anything else becomes a link. The players take lists, so each
 * file is handed over as a list of one.
 */
import { Component } from '@angular/core';
import { FieldType } from '@sdk';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { AttachmentLink } from '@library/kit/attachment-link/attachment-link';
import { Help } from '@library/kit/help/help';
import { ListDisplay } from '../fields/list-display';
import { SoundListDisplay } from '../fields/sound-list-display';
import { PublishedVideo, VideoListDisplay } from '../fields/video-list-display';

/** A published file, or one that was stored with a form: its address is asked for when somebody opens it. */
interface DescribedFile extends PublishedVideo {
  /**
   * Goes to the attachment link in both kinds of link; a file that has only an address leaves it
   * undefined.
   */
  id?: string;
  /**
   * Decides between the links: a file with a name gets no href, even if it has a url, while one
   * without is shown by its title and leads to its url.
   */
  name?: string;
}

/** The files of a field below its label. */
@Component({
  selector: 'kn-file-list-description, kn-sound-list-description, kn-video-list-description',
  imports: [AttachmentLink, DataDisplayList, Help, SoundListDisplay, VideoListDisplay],
  template: `
    @if (field(); as field) {
      <kn-data-display-list>
        <dt>
          {{ field.shortLabel || field.label }}
          @if (field.help) {
            <kn-help class="small" [about]="field.label" [content]="field.help" />
          }
        </dt>
        @for (file of items(); track $index) {
          <dd>
            @switch (field.type) {
              @case (types.SoundList) {
                <kn-sound-list-display [field]="field" [content]="[file]" />
              }
              @case (types.VideoList) {
                <kn-video-list-display [field]="field" [content]="[file]" />
              }
              @default {
                @if (file.name) {
                  <a role="link" [attachmentLink]="file.id">{{ file.name }}</a>
                } @else {
                  <a role="link" [href]="file.url" [attachmentLink]="file.id">{{ file.title }}</a>
                }
              }
            }
          </dd>
        }
      </kn-data-display-list>
    }
  `,
})
export class MediaDescription extends ListDisplay<DescribedFile> {
  /**
   * Templates reach only members of their class, so the enum has to be one for the cases of the
   * switch.
   */
  protected readonly types = FieldType;
}
