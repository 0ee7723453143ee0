import { inject } from '@angular/core';
import { isAbortError } from '@sdk';
import { FormService } from '../form/form-service';
import { SettlingQueue } from './settling-queue';

/** What a rule has to look up: a value, or null for none, or undefined as long as it can't be asked for. */
export class RuleLookup {
  private readonly formService = inject(FormService);
  private readonly queue = inject(SettlingQueue);

  /** Actions wait for it, and what it finds acts as part of the change that asked for it. */
  async run<T>(search: Promise<T>, take: (found: T) => void): Promise<void> {
    const resume = this.queue.later();
    try {
      await this.formService.hold(search.then((found) => resume(() => take(found))));
    } catch (error) {
      if (!isAbortError(error)) throw error;
    }
  }
}
