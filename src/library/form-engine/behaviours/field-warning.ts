import { computed, signal } from '@angular/core';
import { KnError, ensureKnError, isDictionary, isNotNull } from '@sdk';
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

/** Who has asked in vain: the field's input, for its options or a search, or a rule, for what it fills in. */
type Asker = 'input' | 'rule';

/** What the field's host shows below it when its data source fails. */
export class FieldWarning {
  /** One of each asker at most, the newest last. */
  private readonly problems = signal<readonly { asker: Asker; failure: KnError }[]>([]);
  /** Of an input that can ask again. */
  readonly retry = signal<(() => void) | undefined>(undefined);

  readonly message = computed((): FieldWarningMessage | null => {
    const problems = this.problems();
    const failure = problems.at(-1)?.failure;
    if (!failure) return null;
    const { message: text, data } = failure;
    // What the form has not filled in yet is no error of the source.
    const isWarning = isDictionary(data) && !!data['formError'];
    const level = isWarning ? MessageLevel.Warning : MessageLevel.Error;
    const retries = problems
      .map(({ asker }) => (asker === 'rule' ? this.judge : this.retry()))
      .filter(isNotNull);
    const retry = retries.length ? () => retries.forEach((each) => each()) : undefined;
    return { level, text, failure, retry };
  });
  /** Marks the field's input. */
  readonly marker = computed(() => {
    const message = this.message();
    return message && MessageLevelClasses[message.level];
  });

  /**
   * `again` and `judge` ask for the input and for the rules, also as soon as the platform may answer; needs an injection
   * context. It takes nothing from who is at work.
   */
  constructor(
    again: () => void,
    private readonly judge: () => void,
  ) {
    const failure = () => this.problems().at(-1)?.failure;
    askAgain(failure, () => this.problems().forEach(({ asker }) => (asker === 'rule' ? judge() : again())));
  }

  create(failure: unknown, asker: Asker = 'input'): void {
    this.problems.update((problems) => [
      ...without(problems, asker),
      { asker, failure: ensureKnError(failure) },
    ]);
  }

  destroy(asker: Asker = 'input'): void {
    this.problems.update((problems) => without(problems, asker));
  }
}

/** The same list where there is nothing to leave out. */
const without = <T extends { asker: Asker }>(problems: readonly T[], asker: Asker) =>
  problems.some((each) => each.asker === asker) ? problems.filter((each) => each.asker !== asker) : problems;
