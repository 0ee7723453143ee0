import { Component } from '@angular/core';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { FieldDisplay } from './field-display';

@Component({
  selector: 'kn-multitext-display',
  imports: [MarkdownRenderer],
  template: `
    @if (content(); as text) {
      <div [markdownRenderer]="text"></div>
    }
  `,
  host: { class: 'body-copy' },
  // Pictures are asked for as wide as their room, and an inline element has none.
  styles: ':host { display: block }',
})
export class MarkdownDisplay extends FieldDisplay<string> {}
