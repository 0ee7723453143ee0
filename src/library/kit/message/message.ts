import { Component, booleanAttribute, computed, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { judgeFailure } from '@sdk';
import { askAgain } from '@library/foundation/device/ask-again';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MessageLevel, nameOfLevel } from '@library/foundation/message-level';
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
  imports: [ExpanderButton, Icon, MarkdownRenderer, TranslatePipe],
  template: `
    @if (level(); as level) {
      <kn-icon role="img" [name]="icon()" [attr.aria-label]="names[level] | translate" />
    } @else if (icon()) {
      <kn-icon [name]="icon()" />
    }
    <div class="body">
      <div class="text" [class.clipped]="showExpander() && !isExpanded()">
        <ng-content />
        @if (content()) {
          <div class="body-copy" [markdownRenderer]="content()"></div>
        }
      </div>
      @if (offered().length) {
        <div class="actions">
          @for (action of offered(); track action) {
            <button type="button" class="kn-button small {{ action.type }}" (click)="action.action()">
              <span>{{ action.label }}</span>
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
  /** Why something has not come, and what asks for it once more: the user, or the message when that may help. */
  readonly failure = input<unknown>();
  readonly retry = input<() => void>();
  /** Where who shows the message sees to the other tries: `retry` is for the user alone, and may take the focus. */
  readonly leavesRetry = input(false, { transform: booleanAttribute });
  readonly collapsed = input<boolean>();

  protected readonly names = nameOfLevel;
  private readonly text = injectText();
  protected readonly offered = computed(() => {
    const [action, actions = []] = [this.retry(), this.actions()];
    // Only a refusal is final.
    if (!action || judgeFailure(this.failure()) === 'refused') return actions;
    return [{ label: this.text(SharedTermsTK.ActionRetry), action } as MessageAction, ...actions];
  });
  /** Its symbol stands for it. */
  protected readonly level = computed(() =>
    Object.values(MessageLevel).find((level) => [level, `${level}Solid`].includes(this.icon() ?? '')),
  );
  /** Its first words. */
  protected readonly heading = computed(() => /[\p{L}\p{N}].{0,60}(?!\S)/u.exec(this.content() ?? '')?.[0]);
  protected readonly isExpanded = linkedSignal(() => this.collapsed() === false);

  constructor() {
    askAgain(
      () => !this.leavesRetry() && this.failure(),
      () => this.retry()?.(),
    );
  }

  toggle(): void {
    this.isExpanded.update((isExpanded) => !isExpanded);
  }
}
