import { InjectionToken } from '@angular/core';
import type { Subject } from 'rxjs';
import type { TableConfig } from '../table/table-config';
import type { TableDataSource } from '../table/table-data-source';
import type { TableInputs } from '../table/table-inputs';
import type { TableInputManager } from './table-input-manager';

export interface AddActionConfig {
  label?: string;
  /** What can be added; the user picks one of several. */
  options?: { identifier: string; name: string }[];
}

export interface DownloadConfig {
  /** Of the file. */
  name: string;
  getUrl(): Promise<string | null | undefined>;
}

/** A record whose row is the one with the same value under `trackBy`, or under `id`. */
export type ItemUpdate = object | { item: object; trackBy: string };

/** Everything that the container of a table knows of its screen. */
export interface TableContainerManager<Item extends object = object> {
  readonly tableConfig: TableConfig<Item>;
  /** A property, after "-" when descending. */
  readonly defaultSort?: string;
  readonly showSearch?: boolean;
  readonly searchMinLength?: number;
  /** Markdown. */
  readonly help?: string;
  readonly addActionConfig?: true | AddActionConfig;
  readonly downloadConfig?: DownloadConfig;
  readonly inputManager?: TableInputManager;
  createDataSource(inputs: TableInputs): TableDataSource<Item>;
  readonly reload?: Subject<void>;
  /** Inputs from outside, such as the address. */
  readonly update?: Subject<TableInputs>;
  readonly updateItem?: Subject<ItemUpdate>;
  /** A record as the platform holds it now: the list need not have it. */
  readonly seenItem?: Subject<Item>;
}

export const TableContainerManager = new InjectionToken<TableContainerManager>('TableContainerManager');
