import { Service, signal } from '@angular/core';
import { waitAtMost } from '../wait-at-most';

/** Whoever leaves is asked then, and the question goes by itself once all is saved. */
const patience = 2000;

/** Knows what would get lost: changes that nobody has saved, by their screens, and what is on its way. */
@Service()
export class EditedDataService {
  private readonly screens = signal<ReadonlySet<object>>(new Set());
  private readonly work = signal<ReadonlySet<Promise<unknown>>>(new Set());
  private saving: Promise<unknown> = Promise.resolve();

  get edited(): boolean {
    return this.screens().size > 0;
  }

  getEditedStatus(screen: object): boolean {
    return this.screens().has(screen);
  }

  setEditedStatus(screen: object, edited: boolean): void {
    this.screens.update((screens) => {
      if (screens.has(screen) === edited) return screens;
      const others = [...screens].filter((other) => other !== screen);
      return new Set(edited ? [...others, screen] : others);
    });
  }

  clearEdited(): void {
    if (this.edited) this.screens.set(new Set());
  }

  /** Saves and uploads: whoever starts the page anew, or ends the session, breaks them off. */
  async follow<T>(work: Promise<T>): Promise<T> {
    this.work.update((works) => new Set(works).add(work));
    try {
      return await work;
    } finally {
      this.work.update((works) => new Set([...works].filter((other) => other !== work)));
    }
  }

  /** Until `settled`, nobody can say whether leaving the screen would lose something. */
  followSave<T>(save: Promise<T>, settled: Promise<unknown> = save): Promise<T> {
    this.saving = Promise.allSettled([this.saving, settled]);
    return this.follow(save);
  }

  /** What is being saved is lost only if that fails: whoever asks about changes asks after it. */
  async waitForSaves(): Promise<void> {
    await waitAtMost(patience, this.saving);
  }

  /** Reads signals. Whether something is not saved, or on its way. */
  get holdsWork(): boolean {
    return this.edited || this.work().size > 0;
  }

  /** Whether a new start of the page would lose something, once it is known. */
  async wouldLose(): Promise<boolean> {
    if (this.edited) await this.waitForSaves();
    return this.holdsWork;
  }
}
