import { Service, signal } from '@angular/core';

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

  async waitForSaves(): Promise<void> {
    await this.saving;
  }

  clearEdited(): void {
    this.screens.set(new Set());
  }
}
