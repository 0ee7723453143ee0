import { ResourceRef, ResourceStreamItem, inject, resource, signal } from '@angular/core';
import { PublishedContent, TableSourceType, ensureError, judgeFailure } from '@sdk';
import { PageLife } from '@library/foundation/device/page-life';
import { firstValueFrom, merge, timer } from 'rxjs';

interface TitledTable {
  identifier: string;
  /** Another kind of table has no place there. */
  sourceType?: TableSourceType;
  /** Where it stands it may be called otherwise. */
  title?: string;
}

/** Nothing as long as it isn't known, null for a table that there is not for the user, empty for one without a place. */
export type TableTitle = string | null | undefined;

/**
 * What the tables of a menu are called. Each title is there as soon as it is known. A table that could not be asked for
 * is called by its identifier, and asked for again; where no other is there, the failure shows.
 */
export function loadTitles(
  getTables: () => readonly TitledTable[] | undefined,
): ResourceRef<TableTitle[] | undefined> {
  const content = inject(PublishedContent);
  const titles: TableTitle[] = [];
  return resource({
    params: getTables,
    stream: ({ params, abortSignal }) => {
      const shown = [...titles];
      const found = signal<ResourceStreamItem<TableTitle[]>>({ value: [...shown] });
      const read = async ({ identifier, title: own, sourceType: expected }: TitledTable) => {
        if (own?.trim()) return own.trim();
        const { title, sourceType } = await content.getTable(identifier, { signal: abortSignal });
        return expected && sourceType !== expected ? '' : title || identifier;
      };
      const find = async (table: TitledTable, index: number) => {
        shown[index] = titles[index] ??= await read(table);
        found.set({ value: [...shown] });
      };
      const findAll = async (): Promise<void> => {
        const tries = params.map((table, index) => find(table, index).then(() => undefined, ensureError));
        const failures = await Promise.all(tries);
        if (abortSignal.aborted) return;
        const isAskedAgain = failures.map((failure) => !!failure && judgeFailure(failure) !== 'refused');
        for (const [index, { identifier }] of params.entries())
          if (failures[index]) shown[index] = isAskedAgain[index] ? identifier : null;
        const [failure] = failures;
        found.set(failure && failures.every(Boolean) ? { error: failure } : { value: [...shown] });
        if (!isAskedAgain.includes(true)) return;
        await firstValueFrom(merge(PageLife.networkBack, timer(PageLife.pause)));
        if (!abortSignal.aborted) await findAll();
      };
      void findAll();
      return Promise.resolve(found);
    },
  });
}
