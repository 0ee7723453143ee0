import { Provider, Type } from '@angular/core';
import { ActivatedRouteSnapshot } from '@angular/router';
import { ContentType } from '@sdk';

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
}

export interface ContentTarget extends ContentOptions {
  /** Absent when only the project knows what its identifier names. */
  type?: ContentTypeName;
}

/** A screen with all that it shows. */
export interface ContentScreen<Inputs = object> {
  component: Type<unknown>;
  inputs: Inputs & { title?: string };
  /** For the screen and for those that open in it. */
  providers?: Provider[];
  /** What an address below its own opens in it, where the address alone does not say. */
  findBelow?: (route: ActivatedRouteSnapshot) => ContentTarget | Promise<ContentTarget>;
}
