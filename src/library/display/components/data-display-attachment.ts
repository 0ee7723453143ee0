/*
 * Shows an attachment by its label, as a link that passes the attachment's identifier on to
 * `attachmentLink`. A value that does not set `displayAsLink` counts as a link; only an explicit
 * false gives plain text.
 */
import { Component, input } from '@angular/core';
import { DataDisplayAttachmentValue } from '@library/data/display/data-display-value';
import { AttachmentLink } from '@library/kit/attachment-link/attachment-link';
import { isDataDisplayAttachmentValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-attachment',
  imports: [AttachmentLink],
  template: `
    @let value = data();
    @if (value.displayAsLink ?? true) {
      <a role="link" [attachmentLink]="value.attachmentId">{{ value.label }}</a>
    } @else {
      <span>{{ value.label }}</span>
    }
  `,
  styleUrl: './data-display-value.css',
})
export class DataDisplayAttachment {
  /**
   * Static, so that the class can be asked before an instance exists.
   */
  static readonly isDataAccepted = isDataDisplayAttachmentValue;
  readonly data = input.required<DataDisplayAttachmentValue>();
}
