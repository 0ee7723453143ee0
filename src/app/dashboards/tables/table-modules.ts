import { InjectionToken } from '@angular/core';
import { Params } from '@angular/router';
import { modulePositionParam } from '@app/core/route-segments';
import { isNotNull } from '@sdk';
import type { ModuleInfo } from './table-page-config';

/** A page that holds tables: it knows how each belongs to it, by its position among all that are published. */
export interface TableModules {
  readonly identifiers: readonly string[];
  /** Of the record that all of them belong to: their pages are called so, too. */
  readonly title?: string;
  /** Nothing for one that is not for the user. */
  getModule(position: number): ModuleInfo | undefined;
}

export const TableModules = new InjectionToken<TableModules>('TableModules');

/** For the address of a table of such a page, which may hold the same table twice. */
export const paramsOfModule = (position: number): Params => ({ [modulePositionParam]: position });

/** Without its position the first table of the name is meant. */
export function findModule(
  modules: TableModules,
  identifier: string,
  position?: string | number,
): ModuleInfo | undefined {
  const positions = [...modules.identifiers.keys()].filter((at) => modules.identifiers[at] === identifier);
  const named = positions.filter((at) => at === Number(position));
  return (named.length ? named : positions).map((at) => modules.getModule(at)).find(isNotNull);
}
