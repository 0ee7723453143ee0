import { Component, computed, input } from '@angular/core';
import { Icon } from '@library/kit/icon/icon';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';

/** What one option looks like; a press anywhere on it reaches the native button that stands inside. */
@Component({
  selector: 'kn-radio-input-wrapper',
  imports: [Icon, MarkdownRenderer],
  templateUrl: './radio-input-wrapper.html',
  styleUrl: './radio-input-wrapper.css',
  host: {
    '[class.checked]': 'checked()',
    '[class.disabled]': 'disabled()',
    '[class.content]': '!!content()',
  },
})
export class RadioInputWrapper {
  readonly label = input<string>();
  readonly icon = input({ checked: 'radioDot', unchecked: 'radioCircle' });
  /** Markdown, in place of the label. */
  readonly content = input<string>();
  readonly disabled = input<boolean>();
  readonly checked = input<boolean>();
  /** "Button" gives the label the face of a button, and no symbol. */
  readonly template = input<string>();
  protected readonly isButton = computed(() => this.template() === 'Button');
}
