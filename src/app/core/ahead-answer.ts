import { Epoch } from './epoch';

interface Question<T> {
  /** Whether the answer still counts. */
  isCurrent: () => boolean;
  answer: Promise<T>;
}

/** What the platform can be asked for before somebody needs it. */
export class AheadAnswer<T> {
  private ahead?: Question<T>;

  constructor(
    private readonly epoch: Epoch,
    private readonly fetch: () => Promise<T>,
  ) {}

  /** Whoever asks next has less to wait for. */
  askAhead(): void {
    const question = this.begin();
    this.ahead = question;
    question.answer.catch(() => {
      if (this.ahead === question) this.ahead = undefined;
    });
  }

  ask(): Question<T> {
    const { ahead } = this;
    this.ahead = undefined;
    return ahead?.isCurrent() ? ahead : this.begin();
  }

  private begin(): Question<T> {
    return { isCurrent: this.epoch.begin(), answer: this.fetch() };
  }
}
