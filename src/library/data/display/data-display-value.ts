import { DataSeed, FieldOption, GeoLocation } from '@sdk';
import { LinkTarget, LozengeColour } from '@library/foundation/value-guards';
import { SourceConfig, SourceConfigMapping } from '../sources/source-config';

/** What a value looks like on the screen; each kind has a component that shows it. */
export type DataDisplayValue = DataDisplaySingleValue | DataDisplayValue[];

export type DataDisplaySingleValue =
  | string
  | number
  | boolean
  | DataDisplayHrefValue
  | DataDisplayRouterLinkValue
  | DataDisplayAttachmentValue
  | DataDisplayPdfValue
  | DataDisplayLozengeValue
  | DataDisplayIconValue
  | DataDisplayImageValue
  | DataDisplayMapMarkerValue
  | DataDisplayMarkdownValue
  | DataDisplayContentModalValue
  | DataDisplaySignatureValue
  | DataDisplayOptionsValue
  | DataDisplayDataSeedValue;

export interface DataDisplayHrefValue {
  label: string;
  href: string;
  /** False shows the label alone. */
  displayAsLink?: boolean;
  target?: LinkTarget;
}

export interface DataDisplayRouterLinkValue {
  label: string;
  routerLink: string | unknown[];
  target?: LinkTarget;
}

export interface DataDisplayAttachmentValue {
  label: string;
  attachmentId: string;
  /** False shows the label alone. */
  displayAsLink?: boolean;
}

/** A document that opens inside an application that has a viewer. */
export interface DataDisplayPdfValue {
  label: string;
  pdfAttachmentId: string;
}

export interface DataDisplayLozengeValue {
  label: string;
  colour: LozengeColour;
}

export interface DataDisplayIconValue {
  icon: string;
  colour?: LozengeColour;
}

export interface DataDisplayImageValue {
  imageUrl: string;
  alt?: string;
}

export interface DataDisplayMapMarkerValue {
  marker: GeoLocation;
  label?: string;
}

export interface DataDisplayMarkdownValue {
  markdown: string;
}

export interface DataDisplayContentModalValue {
  label?: string;
  content: { markdown?: string; imageUrl?: string; imageAlt?: string };
}

export interface DataDisplaySignatureValue {
  signature: string;
  label?: string;
}

export interface DataDisplayOptionsValue {
  options: FieldOption[];
  /** Identifiers of options. */
  selected: string[];
}

export interface DataDisplayDataSeedValue {
  dataSeed: DataSeed | undefined;
  sourceConfig: SourceConfig;
  display: string | undefined;
  visibleItems: DataDisplayDataSeedVisibleItem[];
}

export interface DataDisplayDataSeedVisibleItem {
  item: DataDisplayListItem;
  mapping: SourceConfigMapping;
}

/** A row of a description list. */
export interface DataDisplayListItem {
  term?: string;
  /** Markdown. */
  help?: string;
  data: DataDisplayValue | null | undefined;
  /** "tertiary" subdues the term. */
  termTemplate?: string;
}
