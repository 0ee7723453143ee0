/*
 * Shows a text as rendered markdown, or as a message when its field has a template. The template
 * signal decides between the two and also picks the icon and the classes, while an empty text
 * draws nothing.
 */
import { Component, computed } from '@angular/core';
import { FieldTemplate } from '@sdk';
import { FieldTemplateClasses, FieldTemplateIcons } from '@library/foundation/forms/field-classes';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { Message } from '@library/kit/message/message';
import { FieldDisplay } from './field-display';

/** A text of a page; a template makes a notice of it. */
@Component({
  selector: 'kn-content-input',
  imports: [MarkdownRenderer, Message],
  template: `
    @if (content(); as text) {
      @if (template(); as template) {
        <kn-message [class]="classes()" [icon]="icons[template]" [content]="text" />
      } @else {
        <div class="body-copy small" [markdownRenderer]="text"></div>
      }
    }
  `,
})
export class MessageDisplay extends FieldDisplay<string> {
  protected readonly icons = FieldTemplateIcons;
  protected readonly template = computed(() => this.field()?.template);
  protected readonly classes = computed(() => {
    const template = this.template();
    // Without a template there is nothing to look up, and the check narrows the type for the lines
    // below.
    if (!template) return [];
    const surface = template === FieldTemplate.Content ? 'untinted-background' : 'raised';
    // A template that the class map doesn't know serves as the class itself.
    return [FieldTemplateClasses[template] ?? template, surface];
  });
}
