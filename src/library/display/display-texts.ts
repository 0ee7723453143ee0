/*
 * Turns stored values into texts for display. A value is first tidied, then matched against its
 * declared or detected type, and that type picks a method from a table; the resulting texts are
 * stripped of empty ones and sorted. When the declared type doesn't fit, the same path is walked
 * again with related types, and a primitive ends as its plain text at worst. Templates join the
 * path from the other side: the parser is handed a "format" function that leads back into
 * displayAsString. The class injects its helpers in field initialisers, so it has to be created in
 * an injection context.
 */
import { inject } from '@angular/core';
import {
  Address,
  CompanyInfo,
  ContentLinkFormData,
  CostModelFormat,
  DataSeed,
  DataType,
  DataTypeValues,
  FieldType,
  FileData,
  GeoLocation,
  HierarchyPath,
  HierarchyPaths,
  HierarchyStep,
  HierarchyUnitFormData,
  Manager,
  Option,
  SortDirections,
  ZonedDateTime,
  detectDataType,
  getUserFullName,
  isArrayOfType,
  isDataSeed,
  isDictionary,
  isNotNull,
  isOption,
  isPlaced,
  isString,
  isStringNotEmpty,
  verifyDataType,
} from '@sdk';
import { DataDisplayInfo, ExpressionOptionSet } from '@library/data/display/data-display-info';
import { ExpressionContext } from '@library/expressions/expression-context';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { TemplateStringParser } from '@library/expressions/template-string-parser';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';
import { DATA_SEED_DISPLAY } from '@library/foundation/records/data-seed-keys';
import { numberText, plainText } from '@library/foundation/number-text';
import { listOf } from '@library/foundation/records/list-of';
import { LINE_SEPARATOR, LIST_SEPARATOR } from '@library/foundation/separators';
import { dateText, dateTimeText, distanceText, timeText, zonedDateTimeText } from './texts/date-texts';
import { isDataDisplayPrimitive } from './values/value-guards';
import { describeValue } from './texts/described-value';
import { bytesText, costText } from './texts/number-texts';

/** Types that a value may have instead of the one that it should have. */
const typesFallback: Partial<Record<DataType, DataType[]>> = {
  [DataType.Phone]: [DataType.String],
  [DataType.Email]: [DataType.String],
  [DataType.Website]: [DataType.String],
  [DataType.Date]: [DataType.String],
  [DataType.Time]: [DataType.String],
  [DataType.DateTime]: [DataType.OffsetDateTime, DataType.String],
  [DataType.String]: [DataType.HierarchyPaths, DataType.CompanyInfo, DataType.Manager],
  [DataType.StringArray]: [DataType.HierarchyPaths],
};

/** What the function "format" of templates takes. */
const formattedFieldTypes: readonly unknown[] = [FieldType.Date, FieldType.DateTime, FieldType.Hierarchy];
/**
 * Types that "format" writes, compared with the type detected from the value and not with the one
 * named in the template. A value of another type gives undefined without a warning.
 */
const formattedTypes: readonly unknown[] = [
  DataType.HierarchyPath,
  DataType.HierarchyPaths,
  DataType.HierarchyUnit,
  DataType.Date,
  DataType.DateTime,
  DataType.OffsetDateTime,
];

/**
 * Objects of these types lose their empty parts in tidy() before their type is checked.
 */
const placeTypes: readonly unknown[] = [DataType.Address, DataType.GeoLocation];
/**
 * For these types tidy() passes the value through listOf, so a lone answer 'a' is read like ['a'].
 */
const listTypes: readonly unknown[] = [
  DataType.MultiChoice,
  DataType.FileList,
  DataType.ImageList,
  DataType.SoundList,
  DataType.VideoList,
];

/**
 * A method may give one text or several; displayValue flattens both into one list.
 */
type Display<T extends DataType> = (value: DataTypeValues[T], info: DataDisplayInfo) => string | string[];

/** From stored values to texts; every step may be replaced by a subclass. */
export abstract class DisplayTexts {
  protected readonly text = injectText();
  protected readonly expressions = inject(ExpressionParser);
  protected readonly templates = inject(TemplateStringParser);

  /**
   * The parser calls "format" as a loose function, so without bind it would lose its instance. It
   * stands after the spread so that it wins over a function of the same name in
   * ExpressionFunctions.
   */
  readonly extendedFunctions = {
    ...ExpressionFunctions,
    format: this.displayForTemplateExpression.bind(this),
  };

  /**
   * The mapped type asks for an entry for each DataType, so a new type doesn't compile until
   * someone decides how it is shown; undefined means that it has no text. The arrow functions look
   * the method up on "this" at call time, which is what lets a subclass override take effect.
   */
  private readonly displays: { [T in DataType]: Display<T> | undefined } = {
    [DataType.Number]: (value, info) => this.displayNumber(value, info),
    [DataType.Boolean]: (value, info) => this.displayBoolean(value, info),
    // Texts pass through as they are, without trimming: ' ' stays ' '.
    [DataType.String]: (value) => value,
    [DataType.Phone]: (value) => value,
    [DataType.Email]: (value) => value,
    [DataType.Website]: (value) => value,
    [DataType.Signature]: (value) => value,
    [DataType.Date]: (value, info) => this.displayDate(value, info),
    [DataType.Time]: (value, info) => this.displayTime(value, info),
    [DataType.DateTime]: (value, info) => this.displayDateTime(value, info),
    [DataType.OffsetDateTime]: (value, info) => this.displayOffsetDateTime(value, info),
    [DataType.ZonedDateTime]: (value, info) => this.displayZonedDateTime(value, info),
    [DataType.DataSeed]: (value) => this.displayDataSeed(value),
    [DataType.Cost]: (value) => this.displayCost(value),
    [DataType.GeoLocation]: (value, info) => this.displayGeoLocation(value, info),
    [DataType.Address]: (value, info) => this.displayAddress(value, info),
    [DataType.Link]: (value) => this.displayLink(value),
    [DataType.CompanyInfo]: (value) => this.displayCompanyInfo(value),
    [DataType.Manager]: (value) => this.displayManager(value),
    [DataType.HierarchyStep]: (value) => this.displayHierarchyStep(value),
    [DataType.HierarchyPath]: (value, info) => this.displayHierarchyPath(value, info),
    [DataType.HierarchyPaths]: (value, info) => this.displayHierarchyPaths(value, info),
    [DataType.HierarchyUnit]: (value, info) => this.displayHierarchyUnit(value, info),
    [DataType.Choice]: (value, info) => this.displayChoice(value, info),
    [DataType.MultiChoice]: (value, info) => this.displayMultiChoice(value, info),
    [DataType.Repeat]: (value, info) => this.displayRepeat(value, info),
    [DataType.FileList]: (value) => this.displayFileList(value),
    [DataType.ImageList]: (value) => this.displayFileList(value),
    [DataType.SoundList]: (value) => this.displayFileList(value),
    [DataType.VideoList]: (value) => this.displayFileList(value),
    [DataType.StringArray]: (value) => this.displayStringArray(value),
    [DataType.Claim]: undefined,
    [DataType.ClaimsRecord]: undefined,
  };

  /**
   * Joins the texts of displayValue, and keeps undefined for "nothing to show" so that callers can
   * tell it from a text. An empty separator counts as none given, because of "||".
   */
  displayAsString(value: unknown, info: DataDisplayInfo = {}): string | undefined {
    return this.displayValue(value, info)?.join(info.separator || LINE_SEPARATOR);
  }

  /**
   * Gives either at least one non-empty text or undefined, not an empty list. Calls itself through
   * displayAsOtherType; that ends because typesFallback contains no cycle.
   */
  displayValue(stored: unknown, info: DataDisplayInfo = {}): string[] | undefined {
    if (!isNotNull(stored)) return undefined;
    // Tidying comes before the type check, so the check and the display methods both work on the
    // cleaned value.
    const value = tidy(stored, info.type);
    const type = this.dataTypeGuard(value, info.type);
    // Reached when the declared type doesn't fit, or when none was declared and none was detected.
    if (!type) return this.displayAsOtherType(value, info);
    // Wrapping and flattening evens out string and string[]. The filter also lets a method answer
    // '' for "nothing", as displayGeoLocation does for a place that isn't set.
    const texts = [this.displayAsType(value, type, info)].flat().filter(isStringNotEmpty);
    return texts.length > 0 ? sortTexts(texts, info.sort) : undefined;
  }

  /** The type by which a value is read: the wanted one when the value fits it, else the one that it has. */
  dataTypeGuard(value: unknown, type?: DataType): DataType | undefined {
    if (!isNotNull(value)) return undefined;
    // Without a declared type the value speaks for itself, and detection may find nothing.
    if (!type) return detectDataType(value).type;
    if (verifyDataType(value, type)) return type;
    // The description keeps the shape of the value and masks its content, so that personal data
    // stays out of the log: { name: 'Ada 1' } is logged as {"xxxx":"xxx 0"}.
    const described = describeValue(value);
    console.warn(`DataDisplayService.getDisplayValue - Type ${type} does not match data '${described}'`);
    return undefined;
  }

  /** The function "format" of template expressions, which get their context as last argument. */
  displayForTemplateExpression(
    value: unknown,
    fieldType?: unknown,
    ...formats: unknown[]
  ): string | undefined {
    if (!isNotNull(value)) return undefined;
    // A template that names no type passes its context in this position. That isn't a known field
    // type, so it ends here and is reported as "Text".
    if (!formattedFieldTypes.includes(fieldType)) {
      const given = isString(fieldType) ? fieldType : FieldType.Text;
      console.warn(
        `DataDisplayService - usage of "format" in template expression for unsupported type "${given}". ` +
          `Only ${formattedFieldTypes.join(', ')} are supported`,
      );
      return undefined;
    }
    // The field type has only served as a gate; from here the detected type decides. '2024-03-31'
    // is written as a date even if the template says "Hierarchy".
    const { type } = detectDataType(value);
    // A second format wins over the first. With (null, 'MM/yyyy', context) it finds 'MM/yyyy';
    // with ('dd/MM/yyyy', context) the second place holds the context, which is no string, so the
    // first one is taken.
    const format = [formats[1], formats[0]].find(isString);
    return formattedTypes.includes(type) ? this.displayAsString(value, { type, format }) : undefined;
  }

  /**
   * Passes extendedFunctions along, so templates can call "format". The write function is handed
   * to the parser too, and callers may replace it when plain text isn't what they need.
   */
  displayTemplate(
    template: string,
    context: ExpressionContext,
    scope: unknown,
    source: string,
    write = plainText,
  ): string {
    return this.templates.parse(template, context, scope, source, this.extendedFunctions, write);
  }

  /**
   * Negative numbers skip the byte form and are written as numbers, so -5 with 'bytes' gives '-5'.
   * Sizes go by thousands: 1536 gives '1.54 KB'.
   */
  displayNumber(value: number, { format, decimals }: DataDisplayInfo): string {
    if (format === 'bytes' && value >= 0) return bytesText(value);
    return numberText(value, { decimals });
  }

  /**
   * Treats the value as a choice between the identifiers 'true' and 'false'. Options that have
   * neither leave the identifier itself as text.
   */
  displayBoolean(value: boolean, info: DataDisplayInfo): string {
    return this.getOptionValue(String(value), this.booleanOptions(info));
  }

  displayDate(value: string, { format }: DataDisplayInfo): string {
    return dateText(value, format);
  }

  displayTime(value: string, { format }: DataDisplayInfo): string {
    return timeText(value, format);
  }

  displayDateTime(value: string, { format }: DataDisplayInfo): string {
    return dateTimeText(value, format);
  }

  /**
   * When distanceText gives no text, as for an instant three days ahead, the full date is written
   * instead.
   */
  displayOffsetDateTime(value: string, info: DataDisplayInfo): string {
    return (info.asDistanceFromNow && distanceText(value)) || this.displayDateTime(value, info);
  }

  displayZonedDateTime(value: ZonedDateTime, { format }: DataDisplayInfo): string {
    return zonedDateTimeText(value, format);
  }

  displayDataSeed(value: DataSeed): string {
    return value[DATA_SEED_DISPLAY];
  }

  displayCost(value: CostModelFormat): string {
    return costText(value);
  }

  /**
   * Coordinates are rounded to two decimals, so -33.868 is shown as -33.87. An unset place such as
   * 0, 0 gives '', which displayValue turns into undefined.
   */
  displayGeoLocation(place: GeoLocation, { separator }: DataDisplayInfo = {}): string {
    if (!isPlaced(place)) return '';
    const { lat, lng } = place;
    const coordinate = (key: string, degrees: number) =>
      `${this.text(key)}: ${numberText(degrees, { decimals: 2 })}`;
    return [
      coordinate(CommonTK.GeoLocationLatitudeShortLabel, lat),
      coordinate(CommonTK.GeoLocationLongitudeShortLabel, lng),
    ].join(separator ?? LIST_SEPARATOR);
  }

  /**
   * A ready-made formattedAddress replaces the parts altogether. Otherwise the parts are joined in
   * the order of this list and empty ones leave no separator behind: '1 Quay St', '', 'Sydney'
   * gives '1 Quay St, Sydney'.
   */
  displayAddress(address: Address, { separator }: DataDisplayInfo = {}): string {
    const { formattedAddress, address1, address2, suburb, city, state, country, postcode } = address;
    const parts = [address1, address2, suburb, city, state, country, postcode];
    return formattedAddress || parts.filter(isStringNotEmpty).join(separator ?? LIST_SEPARATOR);
  }

  displayLink({ label, type, id }: ContentLinkFormData): string {
    return `${label} (${type}): ${id}`;
  }

  displayCompanyInfo(company: CompanyInfo): string {
    return company.name;
  }

  /**
   * Uses "||" so that an empty full name falls through too: a manager with just username 'sara'
   * and email 's@x' is shown as 's@x'.
   */
  displayManager(manager: Manager): string {
    return getUserFullName(manager) || manager.email || manager.username;
  }

  displayHierarchyStep(step: HierarchyStep): string {
    return step.label;
  }

  displayHierarchyPath(path: HierarchyPath, { format }: DataDisplayInfo): string {
    return HierarchyFunctions.pathToDisplay(path, format);
  }

  /**
   * Gives one text for each path, which leaves sorting and joining to displayValue and
   * displayAsString.
   */
  displayHierarchyPaths(paths: HierarchyPaths, info: DataDisplayInfo): string[] {
    return paths.map((path) => this.displayHierarchyPath(path, info));
  }

  displayHierarchyUnit(unit: HierarchyUnitFormData, info: DataDisplayInfo): string {
    return this.displayHierarchyPath(unit.path, info);
  }

  /**
   * A choice made from a source is stored as a data seed that carries its own display text, so it
   * needs no options.
   */
  displayChoice(value: string | DataSeed, { options }: DataDisplayInfo): string {
    return isDataSeed(value) ? this.displayDataSeed(value) : this.getOptionValue(value, options);
  }

  displayMultiChoice(values: string[], info: DataDisplayInfo): string[] {
    return values.map((value) => this.displayChoice(value, info));
  }

  /**
   * Without a template only the number of rows can be told, as in '3 item(s)'. With one, each row
   * is both context and scope, so '{{a}}.' finds the row's own "a".
   */
  displayRepeat(rows: Record<string, unknown>[], { template }: DataDisplayInfo): string | string[] {
    if (!template) return this.text(CommonTK.LabelCountOfItems, { count: rows.length });
    const source = 'KnDataDisplayService.displayRepeat';
    return rows.map((row) => this.displayTemplate(template, row, row, source));
  }

  /**
   * The title is of unknown type, so it is used only when it is a string; otherwise the file name
   * stands in.
   */
  displayFileList(files: (FileData & { title?: unknown })[]): string[] {
    return files.map(({ title, name }) => (isString(title) ? title : name));
  }

  displayStringArray(texts: string[]): string[] {
    return texts;
  }

  /**
   * Falls back to the stored value when there are no options or none matches, so an answer whose
   * option has gone stays visible: 'b' with only option 'a' is shown as 'b'.
   */
  getOptionValue(value: string, options: DataDisplayInfo['options']): string {
    if (!options) return value;
    if (isOptionList(options)) return this.getOption(value, options)?.name ?? value;
    // Whatever isn't a list of options is taken for an expression set. Malformed options therefore
    // throw in here, and displayAsType catches that.
    return this.getWorkedOutOption(value, options) ?? value;
  }

  getOption(value: string, options: readonly Option[]): Option | undefined {
    return options.find((option) => option.identifier === value);
  }

  /** Definitions without options bring an empty list. */
  protected booleanOptions({ options }: DataDisplayInfo): DataDisplayInfo['options'] {
    // A missing or empty list gets Yes and No. An expression set isn't an array and passes through
    // untouched.
    if (options && !(Array.isArray(options) && options.length === 0)) return options;
    return [
      { identifier: 'true', name: this.text(CommonTK.YesLabel) },
      { identifier: 'false', name: this.text(CommonTK.NoLabel) },
    ];
  }

  private getWorkedOutOption(
    value: string,
    { entries, valueExpression, displayExpression }: ExpressionOptionSet,
  ): string | undefined {
    const source = 'DataDisplayService.displayOption';
    // Compares strictly with a string, so an entry whose value resolves to the number 2 doesn't
    // match '2'.
    const entry = entries.find(
      (scope) => this.expressions.resolve(valueExpression, undefined, scope, source) === value,
    );
    // With no entry found the text stays undefined and getOptionValue shows the stored value. A
    // number is written out: 5 becomes '5'.
    const text = entry && this.expressions.resolve(displayExpression, undefined, entry);
    return isNotNull(text) ? plainText(text) : undefined;
  }

  /** Definitions may ask for what can't be done. That costs the value its form, and the rest of the page nothing. */
  private displayAsType(value: unknown, type: DataType, info: DataDisplayInfo): string | string[] {
    // Options change the type only here, after the value has been checked against the original
    // one; a string is verified as String and then shown as Choice.
    const display = this.displays[typeWithOptions(type, info)] as Display<DataType> | undefined;
    try {
      return display?.(value as DataTypeValues[DataType], info) ?? [];
    } catch (error) {
      console.error(`DisplayTexts: failed to show a value of type ${type}`, error);
      // A primitive can still be shown plainly, while an object has no sensible plain text and
      // gives none.
      return typeof value === 'object' ? [] : plainText(value);
    }
  }

  private displayAsOtherType(value: unknown, info: DataDisplayInfo): string[] | undefined {
    // The order in typesFallback counts, because the first type that yields a text wins. The
    // number 5020 declared as String fits none of its fallbacks and ends below as '5020'.
    for (const type of (info.type && typesFallback[info.type]) ?? []) {
      // Keeps format, options and separator and changes just the type. Each type that doesn't fit
      // logs its own warning on the way.
      const texts = this.displayValue(value, { ...info, type });
      if (texts) return texts;
    }
    // Other systems answer in types of their own: a text is a text, whatever was declared.
    return isDataDisplayPrimitive(value) ? [plainText(value)] : undefined;
  }
}

/** Other programs write parts of a place that hold nothing, and earlier questions took one answer alone. */
function tidy(stored: unknown, type?: DataType): unknown {
  if (listTypes.includes(type)) return listOf(stored);
  if (!placeTypes.includes(type) || !isDictionary(stored)) return stored;
  // Removes only null, undefined and ''. Zeros stay, since 0 is a valid coordinate, and isPlaced
  // judges the pair later.
  return Object.fromEntries(Object.entries(stored).filter(([, part]) => isNotNull(part) && part !== ''));
}

/**
 * As a type guard it also narrows the other branch: options that fail it are an expression set or
 * undefined.
 */
const isOptionList = (options: DataDisplayInfo['options']): options is readonly Option[] =>
  isArrayOfType(options, isOption);

/** Texts that have options are choices. */
function typeWithOptions(type: DataType, { options }: DataDisplayInfo): DataType {
  // Only a list of options counts here. A String with an expression set stays a String and is
  // shown as stored.
  if (type === DataType.String && isOptionList(options)) return DataType.Choice;
  return type === DataType.StringArray && isOptionList(options) ? DataType.MultiChoice : type;
}

/** "Descending" has always meant from A to Z here, and "ascending" from Z to A. */
function sortTexts(texts: string[], sort?: SortDirections): string[] {
  // Without a known direction the texts keep the order in which they were stored.
  if (sort !== SortDirections.Ascending && sort !== SortDirections.Descending) return texts;
  const direction = sort === SortDirections.Descending ? 1 : -1;
  // Sorts in place, which is harmless to the stored value because the filter in displayValue has
  // made a new array. Case is ignored: 'b', 'A', 'c' sorted Descending gives 'A', 'b', 'c'.
  return texts.sort((a, b) => direction * compare(a.toLowerCase(), b.toLowerCase()));
}

/**
 * Subtracting the two comparisons gives 1, 0 or -1. Strings are compared by code unit and not by
 * language, so 'é' comes after 'z'.
 */
const compare = (a: string, b: string) => Number(a > b) - Number(a < b);
