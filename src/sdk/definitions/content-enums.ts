/** Kinds of published content that is made of fields. */
export enum CompoundType {
  Collection = 'Collection',
  View = 'View',
  Page = 'Page',
  Form = 'Form',
  Structure = 'Structure',
}

/** What a content screen shows. */
export enum ContentType {
  Collection = 'Collection',
  CollectionItem = 'CollectionItem',
  View = 'View',
  Page = 'Page',
  Form = 'Form',
  Table = 'Table',
  Detail = 'Detail',
}

/**
 * Shares several texts with `CompoundType` and `ContentType`, yet TypeScript treats members of
 * different string enumerations as different types even when their texts are equal.
 */
export enum StructureNodeType {
  CollectionItem = 'CollectionItem',
  Collection = 'Collection',
  View = 'View',
  Page = 'Page',
  Form = 'Form',
  FormBucket = 'FormBucket',
  Empty = 'Empty',
  Link = 'Link',
  Dashboard = 'Dashboard',
  IFrame = 'IFrame',
  PdfViewer = 'PdfViewer',
  Custom = 'Custom',
}

/**
 * The values are texts without a rank, so compare states for equality, never by order.
 */
export enum DefinitionPublishState {
  ArchivePending = 'ArchivePending',
  Archived = 'Archived',
  Draft = 'Draft',
  Approved = 'Approved',
  Published = 'Published',
}

export enum LinkContentType {
  Page = 'Page',
  Asset = 'Asset',
  Attachment = 'Attachment',
  Url = 'Url',
  Form = 'Form',
}

/**
 * The values are in lower case, unlike the member names: 'accent' is a value, 'Accent' is not.
 */
export enum MessageColour {
  Accent = 'accent',
  Info = 'info',
  Warning = 'warning',
  Error = 'error',
  Success = 'success',
}
