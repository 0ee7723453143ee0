import { computed, signal } from '@angular/core';
import { KnError, ensureKnError, isDictionary } from '@sdk';
import { askAgain } from '@library/foundation/device/ask-again';
import { MessageLevelClasses } from '@library/foundation/forms/field-classes';
import { MessageLevel } from '@library/foundation/message-level';

export interface FieldWarningMessage {
  level: MessageLevel.Warning | MessageLevel.Error;
  /** Plain text: it may come from a server. */
  text: string;
  failure: KnError;
  retry?: () => void;
}

/** What the field's host shows below it when its data source fails. */
export class FieldWarning {
  private readonly failure = signal<KnError | null>(null);
  /** Of an input that can ask again. */
  readonly retry = signal<(() => void) | undefined>(undefined);

  readonly message = computed((): FieldWarningMessage | null => {
    const failure = this.failure();
    if (!failure) return null;
    const { message: text, data } = failure;
    // What the form has not filled in yet is no error of the source.
    const isWarning = isDictionary(data) && !!data['formError'];
    const level = isWarning ? MessageLevel.Warning : MessageLevel.Error;
    return { level, text, failure, retry: this.retry() };
  });
  /** Marks the field's input. */
  readonly marker = computed(() => {
    const message = this.message();
    return message && MessageLevelClasses[message.level];
  });

  /** `again` asks as soon as the platform may answer; needs an injection context. It takes nothing from who is at work. */
  constructor(again: () => void) {
    askAgain(this.failure, again);
  }

  create(failure: unknown): void {
    this.failure.set(ensureKnError(failure));
  }

  destroy(): void {
    this.failure.set(null);
  }
}
