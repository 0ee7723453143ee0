/*
 * Draws the files of a field as links, one below the other. The entries come from the list base
 * and are reduced to an address and a name before the template sees them, so a list in which none
 * can be named draws no paragraph either.
 */
import { Component, computed } from '@angular/core';
import { fileNameIn } from '@library/foundation/file-name';
import { LinkTarget } from '@library/kit/link-target/link-target';
import { ListDisplay } from './list-display';

/**
 * Both parts may be missing, so whoever shows these needs an answer for each case.
 */
export interface PublishedFile {
  title?: string;
  url?: string;
}

@Component({
  selector: 'kn-file-list-display',
  imports: [LinkTarget],
  template: `
    @if (files().length) {
      <p>
        @for (file of files(); track $index) {
          <a [href]="file.url" knTarget="_blank">{{ file.name }}</a><br />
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
  /** One without a title is called as in its address; one that has neither can't be opened. */
  protected readonly files = computed(() =>
    this.items()
      .map(({ title, url }) => ({ url, name: title?.trim() || fileNameIn(url ?? '') }))
      .filter(({ name }) => name),
  );
}
