import { Service, inject } from '@angular/core';
import { SharedRequest } from '@library/foundation/shared-request';
import { Epoch } from './epoch';

interface Kept {
  request: SharedRequest<unknown>;
  /** Whether it is young enough, and of the same user and project. */
  isValid: () => boolean;
}

/** Keeps for a while what hardly ever changes, so that who opens it again waits for nothing. */
@Service()
export class RecentAnswers {
  private readonly epoch = inject(Epoch);
  private readonly kept = new Map<string, Kept>();

  /** Everybody has a copy of the own, which may be changed, and says by the signal that he no longer waits. */
  async get<Answer>(
    name: string,
    lifetime: number,
    ask: (signal: AbortSignal) => Promise<Answer>,
    signal?: AbortSignal,
  ): Promise<Answer> {
    for (const [other, { isValid }] of this.kept) if (!isValid()) this.kept.delete(other);
    const { request } = this.kept.get(name) ?? this.keep(name, lifetime, ask);
    return structuredClone((await request.join(signal)) as Answer);
  }

  /** Once the platform is known to have others. */
  forget(): void {
    this.kept.clear();
  }

  private keep(name: string, lifetime: number, ask: (signal: AbortSignal) => Promise<unknown>): Kept {
    const isCurrent = this.epoch.begin();
    // By the clock, which goes on while the device sleeps, and may be set back.
    const since = Date.now();
    const request = new SharedRequest(ask);
    const isYoung = () => Math.abs(Date.now() - since) < lifetime;
    const kept = { request, isValid: () => !request.isGivenUp && isCurrent() && isYoung() };
    this.kept.set(name, kept);
    request.answer.catch(() => this.kept.get(name) === kept && this.kept.delete(name));
    return kept;
  }
}
