import { computed, signal } from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { KnError, ensureKnError, isDictionary, judgeFailure } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MessageLevelClasses } from '@library/foundation/forms/field-classes';
import { MessageAction } from '@library/kit/message/message';
import { MessageLevel } from '@library/foundation/message-level';

export interface FieldWarningMessage {
  level: MessageLevel.Warning | MessageLevel.Error;
  /** Plain text: it may come from a server. */
  text: string;
  actions: MessageAction[];
}

/** What the field's host shows below it when its data source fails. */
export class FieldWarning {
  private readonly text = injectText();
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
    const retry = judgeFailure(failure) === 'refused' ? undefined : this.retry();
    const label = this.text(SharedTermsTK.ActionRetry);
    return { level, text, actions: retry ? [{ label, action: retry }] : [] };
  });
  /** Marks the field's input. */
  readonly marker = computed(() => {
    const message = this.message();
    return message && MessageLevelClasses[message.level];
  });

  create(failure: unknown): void {
    this.failure.set(ensureKnError(failure));
  }

  destroy(): void {
    this.failure.set(null);
  }
}
