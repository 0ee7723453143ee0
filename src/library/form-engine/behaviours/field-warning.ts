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
  private readonly problem = signal<{ failure: KnError; retry?: () => void } | null>(null);
  /** Of an input that can ask again. */
  readonly retry = signal<(() => void) | undefined>(undefined);

  readonly message = computed((): FieldWarningMessage | null => {
    const problem = this.problem();
    if (!problem) return null;
    const { failure, retry = this.retry() } = problem;
    const { message: text, data } = failure;
    // What the form has not filled in yet is no error of the source.
    const isWarning = isDictionary(data) && !!data['formError'];
    const level = isWarning ? MessageLevel.Warning : MessageLevel.Error;
    return { level, text, failure, retry };
  });
  /** Marks the field's input. */
  readonly marker = computed(() => {
    const message = this.message();
    return message && MessageLevelClasses[message.level];
  });

  /** `again` asks as soon as the platform may answer; needs an injection context. It takes nothing from who is at work. */
  constructor(again: () => void) {
    const failure = () => this.problem()?.failure;
    askAgain(failure, () => (this.problem()?.retry ?? again)());
  }

  /** Without a `retry` of its own, the input asks again. */
  create(failure: unknown, retry?: () => void): void {
    this.problem.set({ failure: ensureKnError(failure), retry });
  }

  destroy(): void {
    this.problem.set(null);
  }
}
