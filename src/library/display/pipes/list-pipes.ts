import { Pipe, PipeTransform } from '@angular/core';

/** The items of a list without those of another. */
@Pipe({ name: 'arrayFilter' })
export class ArrayFilterPipe implements PipeTransform {
  transform<T>(list?: readonly T[] | null, excluded?: readonly T[] | null): readonly T[] {
    if (!list || !excluded) return list ?? [];
    return list.filter((item) => !excluded.includes(item));
  }
}

/** The nodes of a tree, each before those below it. */
@Pipe({ name: 'flatten' })
export class FlattenPipe implements PipeTransform {
  transform<T extends object>(list?: readonly T[] | null, children?: keyof T): T[] {
    return (list ?? []).flatMap((item) => {
      const below = children && (item[children] as readonly T[] | null | undefined);
      return [item, ...this.transform(below || [], children)];
    });
  }
}
