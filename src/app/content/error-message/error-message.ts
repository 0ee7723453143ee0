import { Component, computed, input } from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MessageLevel } from '@library/foundation/message-level';
import { Message, MessageAction } from '@library/kit/message/message';
import { Panel } from '@library/kit/panel/panel';
import { ErrorType, ensureKnRequestError, isKnError } from '@sdk';
import { errorTexts } from './error-texts';

const headings: Partial<Record<ErrorType, string>> = {
  [ErrorType.Server]: SharedTermsTK.ErrorServer,
  [ErrorType.Connection]: ShellTK.ErrorNoInternet,
};

/** Stands in the place of content that cannot be shown. */
@Component({
  selector: 'kh-error-message',
  imports: [Message, Panel],
  template: `
    <kn-panel>
      <kn-message
        class="{{ level() }} raised"
        [icon]="level() + 'Solid'"
        [failure]="error()"
        [retry]="retry()"
        [actions]="ways()"
      >
        <h2>{{ heading() }}</h2>
        <p>{{ text() }}</p>
      </kn-message>
    </kn-panel>
  `,
  styleUrl: './error-message.css',
})
export class ErrorMessage {
  /** What the error says, unless a title or a message is given. */
  readonly error = input<unknown>();
  readonly title = input<string>();
  readonly message = input<string>();
  readonly level = input(MessageLevel.Error);
  /** Asks once more for what has not come. */
  readonly retry = input<() => void>();
  /** Ways on from here. */
  readonly ways = input<MessageAction[]>([]);

  private readonly say = injectText();
  private readonly type = computed(() => {
    const error = this.error();
    return error ? ensureKnRequestError(error).type : ErrorType.Unknown;
  });

  protected readonly heading = computed(
    () => this.title()?.trim() || this.say(headings[this.type()] ?? SharedTermsTK.Error),
  );
  protected readonly text = computed(() => {
    const error = this.error();
    // What an unexpected error says is for developers.
    const message = !error || isKnError(error) ? this.message()?.trim() : undefined;
    return message || this.say(errorTexts[this.type()] ?? SharedTermsTK.ErrorUnknown);
  });
}
