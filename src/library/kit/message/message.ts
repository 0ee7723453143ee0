import { Component, booleanAttribute, computed, input, linkedSignal } from '@angular/core';
import { ExpanderButton } from '../expander-button/expander-button';
import { Icon } from '../icon/icon';
import { MarkdownRenderer } from '../markdown/markdown-renderer';

export interface MessageAction {
  label: string;
  icon?: string;
  /** Classes of the button: its variants. */
  type?: string;
  action: () => void;
}

/**
 * A notice. Classes on it: `info`, `success`, `warning` or `error` tint it; `untinted-background` keeps it white,
 * `inactive` pales it, `raised` adds a shadow.
 */
@Component({
  selector: 'kn-message, kn-blockquote',
  imports: [ExpanderButton, Icon, MarkdownRenderer],
  template: `
    @if (icon()) {
      <kn-icon [name]="icon()" />
    }
    <div class="body">
      <div class="text" [class.clipped]="showExpander() && !isExpanded()">
        <ng-content />
        @if (content()) {
          <div class="body-copy" [markdownRenderer]="content()"></div>
        }
      </div>
      @if (actions()?.length) {
        <div class="actions">
          @for (action of actions(); track action) {
            <button type="button" class="kn-button small {{ action.type }}" (click)="action.action()">
              {{ action.label }}
              @if (action.icon) {
                <kn-icon [name]="action.icon" />
              }
            </button>
          }
        </div>
      }
    </div>
    @if (showExpander()) {
      <kn-expander-button
        actionBtn
        [class.tinted]="!isExpanded()"
        [isExpanded]="isExpanded()"
        [heading]="heading()"
        (click)="toggle()"
      />
    }
  `,
  styleUrl: './message.css',
})
export class Message {
  readonly icon = input<string>();
  /** Markdown. */
  readonly content = input<string>();
  /** Shows the beginning only, and a button that shows the rest. */
  readonly showExpander = input(false, { transform: booleanAttribute });
  readonly actions = input<MessageAction[]>();
  readonly collapsed = input<boolean>();

  protected readonly heading = computed(() => /^#+ (.+)/.exec(this.content() ?? '')?.[1]);
  protected readonly isExpanded = linkedSignal(() => this.collapsed() === false);

  toggle(): void {
    this.isExpanded.update((isExpanded) => !isExpanded);
  }
}
