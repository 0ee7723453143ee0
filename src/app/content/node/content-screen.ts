import { Type } from '@angular/core';
import { ContentType } from '@sdk';

/** Published content, the screens of users and companies, and nodes that are named after themselves. */
export type ContentTypeName =
  `${ContentType}` | 'user' | 'userProfile' | 'company' | 'IFrame' | 'PdfViewer' | 'Custom';

/** Which content is meant. */
export interface ContentOptions {
  /** A definition. */
  identifier?: string;
  /** A record. */
  id?: string | number;
  bucket?: string;
  /** Of the node that leads there. */
  tags?: string[];
}

/** A screen with all that it shows. */
export interface ContentScreen {
  component: Type<unknown>;
  inputs: Record<string, unknown> & { title?: string };
}
