import { Epoch } from './epoch';
import { JustNow } from './just-now';

interface Question<T> {
  /** Whether the answer still counts. */
  isCurrent: () => boolean;
  answer: Promise<T>;
}

/** Whoever comes later asks anew, in milliseconds. */
const lifetime = 60_000;

/** What the platform can be asked for before somebody needs it. */
export class AheadAnswer<T> {
  private ahead?: Question<T>;
  private readonly asked = new JustNow();

  constructor(
    private readonly epoch: Epoch,
    private readonly fetch: () => Promise<T>,
  ) {}

  /** Whoever asks next has less to wait for. */
  askAhead(fetch: () => Promise<T> = this.fetch): void {
    if (this.asked.isTrue && this.ahead?.isCurrent()) return;
    this.asked.begin();
    const question = this.begin(fetch);
    this.ahead = question;
    question.answer.catch(() => {
      if (this.ahead === question) this.ahead = undefined;
    });
  }

  /** What was asked for ahead and not taken yet. */
  get expected(): Promise<T> | undefined {
    return this.ahead?.isCurrent() ? this.ahead.answer : undefined;
  }

  /** What was asked for ahead is not what is needed. */
  forget(): void {
    this.ahead = undefined;
  }

  ask(): Question<T> {
    const { ahead } = this;
    this.ahead = undefined;
    return ahead?.isCurrent() ? ahead : this.begin(this.fetch);
  }

  private begin(fetch: () => Promise<T>): Question<T> {
    const isCurrent = this.epoch.begin();
    const answer = fetch();
    let arrival = Infinity;
    const arrive = () => (arrival = Date.now());
    answer.then(arrive, arrive);
    return { isCurrent: () => isCurrent() && Date.now() - arrival < lifetime, answer };
  }
}
