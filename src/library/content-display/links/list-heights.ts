import { Service, inject } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import { RuntimeField } from '@library/data/runtime-definition';

const storageKey = 'KnListHeights';

/** How high lists were for each of their links when they were last shown: so much room is kept until they come again. */
@Service()
export class ListHeights {
  private readonly storage = inject(StorageService);
  private readonly heights = { ...this.storage.load<Record<string, number>>(storageKey) };

  /** Nothing for a list that was never shown. */
  get(list: RuntimeField, count: number): number | undefined {
    const each = this.heights[nameOf(list)];
    return each === undefined ? undefined : each * count;
  }

  learn(list: RuntimeField, count: number, height: number): void {
    const [name, each] = [nameOf(list), height / count];
    if (this.heights[name] === each) return;
    this.heights[name] = each;
    this.storage.store(storageKey, this.heights);
  }
}

/** Lists of the same items that look alike share one. */
const nameOf = ({ definitionIdentifier, template, tags, columns }: RuntimeField) =>
  [definitionIdentifier, template, ...tags, ...(columns ?? []).map(({ identifier }) => identifier)].join(' ');
