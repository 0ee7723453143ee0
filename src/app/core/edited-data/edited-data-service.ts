import { Service, signal } from '@angular/core';

/** Knows which screens hold changes that nobody has saved. */
@Service()
export class EditedDataService {
  private readonly screens = signal<ReadonlySet<object>>(new Set());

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
    this.screens.set(new Set());
  }
}
