import { Component } from '@angular/core';
import { fileNameIn } from '@library/foundation/file-name';
import { LinkTarget } from '@library/kit/link-target/link-target';
import { ListDisplay } from './list-display';

export interface PublishedFile {
  title?: string;
  url?: string;
}

@Component({
  selector: 'kn-file-list-display',
  imports: [LinkTarget],
  template: `
    @if (items().length) {
      <p>
        @for (file of items(); track $index) {
          <a [href]="file.url" knTarget="_blank">{{ nameOf(file) }}</a><br />
        }
      </p>
    }
  `,
  styles: `
    a {
      display: inline-block;
      padding-block: 0.625rem;
    }
  `,
})
export class FileListDisplay extends ListDisplay<PublishedFile> {
  /** One without a title is called as in its address. */
  protected nameOf({ title, url }: PublishedFile): string {
    return title?.trim() || fileNameIn(url ?? '');
  }
}
