import { ErrorType, KnRequestError } from '@sdk';

/** Something on its way to the platform. Some networks swallow everything: without progress it is given up. */
export class Transfer {
  /** In milliseconds. */
  static patience = 30_000;

  private readonly controller = new AbortController();
  private timer?: ReturnType<typeof setTimeout>;

  readonly signal = this.controller.signal;
  isStuck = false;

  /** @param signal of whoever may call it off */
  constructor(signal?: AbortSignal) {
    signal?.addEventListener('abort', () => this.abort(signal.reason));
  }

  /** It moves: wait on. */
  renew(): void {
    this.end();
    this.timer = setTimeout(() => {
      this.isStuck = true;
      this.abort(new KnRequestError('Transfer - no progress', ErrorType.Connection));
    }, Transfer.patience);
  }

  end(): void {
    clearTimeout(this.timer);
  }

  protected abort(reason: unknown): void {
    this.controller.abort(reason);
  }
}
