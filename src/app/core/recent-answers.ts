import { Service, inject } from '@angular/core';
import { Epoch } from './epoch';

interface Kept {
  answer: Promise<unknown>;
  /** By the clock, which goes on while the device sleeps. */
  since: number;
  /** Of the same user and project. */
  isCurrent: () => boolean;
}

/** Keeps for a while what hardly ever changes, so that who opens it again waits for nothing. */
@Service()
export class RecentAnswers {
  private readonly epoch = inject(Epoch);
  private readonly kept = new Map<string, Kept>();

  /** Everybody has a copy of the own, which may be changed. */
  async get<Answer>(name: string, lifetime: number, ask: () => Promise<Answer>): Promise<Answer> {
    const { answer, isCurrent, since } = this.kept.get(name) ?? this.keep(name, ask);
    // Of a device whose clock was set back nobody knows the age.
    const age = Math.abs(Date.now() - since);
    if (isCurrent() && age < lifetime) return structuredClone((await answer) as Answer);
    this.kept.delete(name);
    return this.get(name, lifetime, ask);
  }

  /** Once the platform is known to have others. */
  forget(): void {
    this.kept.clear();
  }

  private keep(name: string, ask: () => Promise<unknown>): Kept {
    const kept = { answer: ask(), since: Date.now(), isCurrent: this.epoch.begin() };
    this.kept.set(name, kept);
    kept.answer.catch(() => this.kept.get(name) === kept && this.kept.delete(name));
    return kept;
  }
}
