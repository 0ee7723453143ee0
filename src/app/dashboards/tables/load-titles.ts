import { ResourceRef, ResourceStreamItem, inject, resource, signal } from '@angular/core';
import { PublishedContent, RequestOptions, TableSourceType, ensureError } from '@sdk';

interface TitledTable {
  identifier: string;
  /** Another kind of table has no place there. */
  sourceType?: TableSourceType;
  /** Where it stands it may be called otherwise. */
  title?: string;
}

/**
 * What the tables of a menu are called. Each title is there as soon as it is known, and one that can't be fetched is
 * left out, unless there is no other, until another try.
 */
export function loadTitles(
  getTables: () => readonly TitledTable[] | undefined,
): ResourceRef<(string | undefined)[] | undefined> {
  const content = inject(PublishedContent);
  const titles: (string | undefined)[] = [];
  const read = async (identifier: string, expected?: TableSourceType, options?: RequestOptions) => {
    const { title, sourceType } = await content.getTable(identifier, options);
    return expected && sourceType !== expected ? '' : title || identifier;
  };
  return resource({
    params: getTables,
    stream: ({ params, abortSignal }) => {
      const found = signal<ResourceStreamItem<typeof titles>>({ value: [...titles] });
      const find = async ({ identifier, title, sourceType }: TitledTable, index: number) => {
        titles[index] ??= title?.trim() || (await read(identifier, sourceType, { signal: abortSignal }));
        found.set({ value: [...titles] });
      };
      Promise.any(params.map(find)).catch(({ errors: [error] }: AggregateError) =>
        found.set({ error: ensureError(error) }),
      );
      return Promise.resolve(found);
    },
  });
}
