/*
 * Hands the markdown of a value to the `markdownRenderer` directive, which fills the otherwise
 * empty element. The host is a block, so that rendered paragraphs take the full width.
 */
import { Component, input } from '@angular/core';
import { DataDisplayMarkdownValue } from '@library/data/display/data-display-value';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { isDataDisplayMarkdownValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-markdown',
  imports: [MarkdownRenderer],
  template: '<div class="body-copy" [markdownRenderer]="data().markdown"></div>',
  styles: ':host { display: block; }',
})
export class DataDisplayMarkdown {
  static readonly isDataAccepted = isDataDisplayMarkdownValue;
  readonly data = input.required<DataDisplayMarkdownValue>();
}
