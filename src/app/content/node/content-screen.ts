import { Provider, Type } from '@angular/core';
import { ContentType, TableSourceType } from '@sdk';

/** Published content, the screens of users and companies, and nodes with a screen of their own. */
export type ContentTypeName =
  | `${ContentType}`
  | 'user'
  | 'userProfile'
  | 'company'
  | 'Dashboard'
  | 'IFrame'
  | 'PdfViewer'
  | 'directory'
  | 'report'
  | 'signIn'
  | `custom/${string}`;

/** Which content is meant. */
export interface ContentOptions {
  /** A definition. */
  identifier?: string;
  /** Of the definition; without one the latest. */
  version?: number;
  /** A record. */
  id?: string | number;
  bucket?: string;
  /** The records of the bucket follow the latest version of their form. */
  hasRollingVersion?: boolean;
  /** Of the node that leads there. */
  tags?: string[];
  /** Aborted when nobody waits for it any more: belongs to each request for it, so that the next one need not wait. */
  signal?: AbortSignal;
}

export interface ContentTarget extends ContentOptions {
  /** Absent when nobody knows what is meant. */
  type?: ContentTypeName;
}

/** A screen with all that it shows. */
export interface ContentScreen<Inputs = object> {
  component: Type<unknown>;
  inputs: Inputs & { title?: string };
  /** For the screen and for those that open in it. */
  providers?: Provider[];
  /** Of a table: they open below its address. */
  records?: ListedRecords;
}

export interface ListedRecords {
  sourceType: TableSourceType;
  bucket?: string;
  /** Whether it is a form of these records that is called so. */
  isForm: (name: string) => Promise<boolean>;
  /** For a new record; asks where there are several. */
  chooseForm: () => Promise<string | undefined>;
}
