/*
 * Tells at run time which kind of display value an unknown value is, so that a caller can narrow
 * it before reading its members. Most guards are built by recordGuard from one test per member;
 * those for list items, mappings and source configs are written by hand because they must let
 * further members pass. The small guards are combined into the larger ones, up to the data seed
 * value, which checks its visible items in depth.
 */
import {
  DataSourceType,
  FieldType,
  Guard,
  isArrayOfType,
  isBoolean,
  isDictionary,
  isFieldOption,
  isGeoLocation,
  isDataSeed,
  isNumber,
  isOptionalType,
  isSignature,
  isString,
  isStringNotEmpty,
  isStringTrimmedNotEmpty,
  isValueOfStringEnumType,
} from '@sdk';
import {
  DataDisplayAttachmentValue,
  DataDisplayContentModalValue,
  DataDisplayDataSeedValue,
  DataDisplayDataSeedVisibleItem,
  DataDisplayHrefValue,
  DataDisplayIconValue,
  DataDisplayImageValue,
  DataDisplayListItem,
  DataDisplayLozengeValue,
  DataDisplayMapMarkerValue,
  DataDisplayMarkdownValue,
  DataDisplayOptionsValue,
  DataDisplayRouterLinkValue,
  DataDisplaySignatureValue,
} from '@library/data/display/data-display-value';
import { SourceConfig, SourceConfigMapping } from '@library/data/sources/source-config';
import { isLinkTarget, isLozengeColour } from '@library/foundation/value-guards';

type Test = (value: unknown) => boolean;

const isFieldType = isValueOfStringEnumType(FieldType);
const isDataSourceType = isValueOfStringEnumType(DataSourceType);

/**
 * Wraps a guard so that a member may also be missing.
 */
const optional =
  <T>(guard: Guard<T>): Test =>
  (value) =>
    isOptionalType(value, guard);

/** A record whose members pass their tests and that has no room for others. */
function recordGuard<T>(members: Record<keyof T & string, Test>): Guard<T> {
  // The tests are listed once, when the guard is made. A value with more keys than there are tests
  // is refused: a router link has three tests, so four keys fail. Fewer keys are fine as long as
  // the missing ones are optional.
  const tests = Object.entries<Test>(members);
  return (value): value is T =>
    isDictionary(value) &&
    Object.keys(value).length <= tests.length &&
    tests.every(([key, test]) => test(value[key]));
}

/**
 * Blank strings are refused, but false passes, so a caller must not test the value itself for
 * truth.
 */
export const isDataDisplayPrimitive = (value: unknown): value is string | number | boolean =>
  isStringTrimmedNotEmpty(value) || isBoolean(value) || isNumber(value);

/**
 * The kinds with a label are told apart by their required member: href here, routerLink,
 * attachmentId or colour in the guards below.
 */
export const isDataDisplayHrefValue = recordGuard<DataDisplayHrefValue>({
  label: isStringTrimmedNotEmpty,
  href: isStringTrimmedNotEmpty,
  displayAsLink: optional(isBoolean),
  target: optional(isLinkTarget),
});

export const isDataDisplayRouterLinkValue = recordGuard<DataDisplayRouterLinkValue>({
  label: isStringTrimmedNotEmpty,
  // The segments of an array are not checked.
  routerLink: (value) => isString(value) || Array.isArray(value),
  target: optional(isLinkTarget),
});

export const isDataDisplayAttachmentValue = recordGuard<DataDisplayAttachmentValue>({
  label: isStringTrimmedNotEmpty,
  attachmentId: isStringTrimmedNotEmpty,
  displayAsLink: optional(isBoolean),
});

/**
 * The colour is required here, for without it the record would be nothing but a label.
 */
export const isDataDisplayLozengeValue = recordGuard<DataDisplayLozengeValue>({
  label: isStringTrimmedNotEmpty,
  colour: isLozengeColour,
});

export const isDataDisplayIconValue = recordGuard<DataDisplayIconValue>({
  icon: isStringTrimmedNotEmpty,
  colour: optional(isLozengeColour),
});

/**
 * An empty alt text passes, unlike an empty image address.
 */
export const isDataDisplayImageValue = recordGuard<DataDisplayImageValue>({
  imageUrl: isStringTrimmedNotEmpty,
  alt: optional(isString),
});

/**
 * A zoom in the marker is part of the geo location and so is left to isGeoLocation.
 */
export const isDataDisplayMapMarkerValue = recordGuard<DataDisplayMapMarkerValue>({
  marker: isGeoLocation,
  label: optional(isString),
});

export const isDataDisplayMarkdownValue = recordGuard<DataDisplayMarkdownValue>({
  markdown: isStringTrimmedNotEmpty,
});

export const isDataDisplaySignatureValue = recordGuard<DataDisplaySignatureValue>({
  signature: isSignature,
  label: optional(isString),
});

export const isDataDisplayOptionsValue = recordGuard<DataDisplayOptionsValue>({
  options: (value) => isArrayOfType(value, isFieldOption),
  // The selection is not compared with the options, so a selected string that no option has still
  // passes.
  selected: (value) => isArrayOfType(value, isString),
});

const isContent = recordGuard<DataDisplayContentModalValue['content']>({
  markdown: optional(isString),
  imageUrl: optional(isString),
  imageAlt: optional(isString),
});

/**
 * Every member of the content is optional, so an empty record would pass isContent; the count of
 * keys asks for at least one. A key whose value is undefined counts too.
 */
export const isDataDisplayContentModalValue = (value: unknown): value is DataDisplayContentModalValue =>
  isDictionary(value) &&
  isOptionalType(value['label'], isString) &&
  isContent(value['content']) &&
  Object.keys(value['content']).length > 0;

/**
 * The data key must be there but may hold undefined, as it does for a mapping whose field is
 * empty. Further members, such as a termTemplate, are allowed.
 */
const isListItem = (value: unknown): value is DataDisplayListItem =>
  isDictionary(value) &&
  'data' in value &&
  isOptionalType(value['term'], isString) &&
  isOptionalType(value['help'], isString);

/**
 * Only from and to are required, and neither may be empty; a label or item template may be missing
 * but not empty.
 */
const isMapping = (value: unknown): value is SourceConfigMapping =>
  isDictionary(value) &&
  isStringNotEmpty(value['from']) &&
  isStringNotEmpty(value['to']) &&
  ['label', 'itemTemplate'].every((key) => isOptionalType(value[key], isStringNotEmpty)) &&
  isOptionalType(value['type'], isFieldType) &&
  ['isExpression', 'isVisible', 'hideEmpty', 'isReportable'].every((key) =>
    isOptionalType(value[key], isBoolean),
  );

const isVisibleItem = recordGuard<DataDisplayDataSeedVisibleItem>({ item: isListItem, mapping: isMapping });

/**
 * Looks at the type alone; mappings are not tested, and a named source without them passes as
 * well.
 */
const isSourceConfig = (value: unknown): value is SourceConfig =>
  isDictionary(value) && isDataSourceType(value['type']);

/**
 * The seed and display tests also pass when their keys are missing, so a record with just
 * sourceConfig and visibleItems gets through here. The exported guard below adds the count of four
 * keys for that reason.
 */
const hasDataSeedMembers = recordGuard<DataDisplayDataSeedValue>({
  dataSeed: optional(isDataSeed),
  sourceConfig: isSourceConfig,
  display: optional(isString),
  visibleItems: (value) => isArrayOfType(value, isVisibleItem),
});

/** The seed and its display text are there even when they hold nothing. */
export const isDataDisplayDataSeedValue = (value: unknown): value is DataDisplayDataSeedValue =>
  hasDataSeedMembers(value) && Object.keys(value).length === 4;
