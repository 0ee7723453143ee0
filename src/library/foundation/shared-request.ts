/** One request for all who wait for it. It ends when the last of them has left: whoever comes then asks anew. */
export class SharedRequest<T> {
  private readonly ending = new AbortController();
  private readonly answered = new AbortController();
  private waiting = 0;

  readonly answer: Promise<T>;

  constructor(ask: (signal: AbortSignal) => Promise<T>) {
    this.answer = ask(this.ending.signal);
    const forgetWaiting = () => this.answered.abort();
    this.answer.then(forgetWaiting, forgetWaiting);
  }

  /** Nobody has waited for the answer. */
  get isGivenUp(): boolean {
    return this.ending.signal.aborted;
  }

  /** Who leaves says so by the signal, and fails with its reason at once. Without one nobody leaves. */
  join(signal?: AbortSignal): Promise<T> {
    return new Promise((resolve, reject) => {
      signal?.throwIfAborted();
      this.waiting++;
      const leave = () => {
        reject(signal!.reason);
        if (!--this.waiting) this.ending.abort();
      };
      signal?.addEventListener('abort', leave, { signal: this.answered.signal });
      this.answer.then(resolve, reject);
    });
  }
}
