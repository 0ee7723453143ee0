import { Service, signal } from '@angular/core';
import { waitAtMost } from '../wait-at-most';

/** Whoever leaves is asked then, and the question goes by itself once all is saved. */
const patience = 2000;

/** Knows which screens hold changes that nobody has saved. */
@Service()
export class EditedDataService {
  private readonly screens = signal<ReadonlySet<object>>(new Set());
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

  /** Until it has ended, nobody can say whether leaving would lose something. */
  followSave(save: Promise<unknown>): void {
    this.saving = Promise.allSettled([this.saving, save]);
  }

  /** What is being saved is lost only if that fails: whoever asks about changes asks after it. */
  async waitForSaves(): Promise<void> {
    await waitAtMost(patience, this.saving);
  }

  /** Whether leaving would lose something, once it is known. */
  async holdsChanges(): Promise<boolean> {
    if (this.edited) await this.waitForSaves();
    return this.edited;
  }

  clearEdited(): void {
    if (this.edited) this.screens.set(new Set());
  }
}
