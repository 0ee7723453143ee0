import { Service, inject } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';

const storageKey = 'KnListHeights';

/** How high lists were when they were last shown: so much room is kept until they come again. */
@Service()
export class KeptHeights {
  private readonly storage = inject(StorageService);
  private readonly heights = { ...this.storage.load<Record<string, number>>(storageKey) };

  /** Nothing for a list that was never shown. */
  get(list: string): number | undefined {
    return this.heights[list];
  }

  learn(list: string, height: number): void {
    if (this.heights[list] === height) return;
    this.heights[list] = height;
    this.storage.store(storageKey, this.heights);
  }
}
