/*
 * Reads a received definition member by member and keeps values of the types that forms can work
 * with. Small readers such as `text` or `flag` answer the value, a converted one or undefined; the
 * tables assign a reader to each known member, and `recordOf` applies a table to a record. Lists
 * and nested fields go through the same readers, so one bad member is lost on its own and the rest
 * of its field survives.
 */
import {
  Definition,
  Field,
  FieldOption,
  FieldTransition,
  FieldValidator,
  FieldVariation,
  isBoolean,
  isDictionary,
  isNotNull,
  isNumber,
  isString,
} from '@sdk';
import { DataSourceConfig } from '@library/data/sources/data-source-config';

/** Gives what a form can use of a value, or nothing. */
type Reader = (value: unknown) => unknown;
/**
 * Demands a reader for optional members too, so a member added to the type fails to compile until
 * it has one here.
 */
type Readers<T> = Record<keyof T, Reader>;

const only =
  (...guards: ((value: unknown) => boolean)[]): Reader =>
  (value) =>
    guards.some((guard) => guard(value)) ? value : undefined;

/**
 * An entry that its reader can't use is left out without a warning of its own, and the rest keep
 * their order: `[null, { type: 'Min' }]` becomes a list of one. Anything but an array is no list
 * at all.
 */
const listOf =
  (read: Reader): Reader =>
  (value) =>
    Array.isArray(value) ? value.map(read).filter(isNotNull) : undefined;

const anything: Reader = (value) => value;
const text = only(isString);
/** What people read may be a number, written without quotes. */
const words: Reader = (value) => (isNumber(value) ? `${value}` : text(value));
const number = only(isNumber);
const flag = only(isBoolean);
const record = only(isDictionary);
const texts = listOf(text);
/** A restriction that can't be read must not open the field to everybody. */
const roles: Reader = (value) => (value == null ? undefined : `${value}`);

const option: Readers<FieldOption> = { identifier: anything, name: words, content: words };

const validator: Readers<FieldValidator> = { type: text, value: only(isString, isNumber), message: words };

const presentation = {
  label: words,
  help: words,
  placeholder: words,
  options: listOf(recordOf(option)),
  validators: listOf(recordOf(validator)),
};

const variation: Readers<FieldVariation> = { ...presentation, name: text, condition: text };

const transition: Readers<FieldTransition> = {
  source: text,
  target: text,
  action: text,
  actionLabel: words,
  result: text,
  role: roles,
  tags: texts,
  showIf: text,
  validate: flag,
  hasPersistentVisibility: flag,
  keepOpen: flag,
};

const dataSource: Readers<DataSourceConfig> = {
  type: text,
  id: text,
  outputs: record,
  outputFields: record,
  outputDescriptors: listOf(record),
  sort: text,
  filter: record,
  visibleFilters: listOf(record),
  findBy: text,
  inputs: record,
  inputArgs: listOf(record),
};
const source: Reader = (value) => (isString(value) ? value : recordOf(dataSource)(value));

/**
 * The reader of `fields` refers to this table inside a function, because the table doesn't exist
 * yet while it is being built; each level of nesting then looks it up again.
 */
const field: Readers<Field> = {
  ...presentation,
  type: text,
  identifier: text,
  fields: listOf((value) => recordOf(field)(value)),
  shortLabel: words,
  icon: text,
  template: text,
  templateConfig: record,
  width: text,
  minWidth: number,
  minHeight: number,
  breakAfter: flag,
  columnCount: number,
  layoutDirection: text,
  tags: texts,
  isRequired: flag,
  isReadOnly: flag,
  isSearchable: flag,
  variations: listOf(recordOf(variation)),
  showIf: text,
  autofill: text,
  bindTo: text,
  visibleTo: roles,
  role: roles,
  transitions: listOf(recordOf(transition)),
  showOn: text,
  visibleFields: texts,
  requiredFields: texts,
  readOnlyFields: texts,
  autoDetect: flag,
  dataSourceConfig: source,
  dataSource: source,
  hierarchyConfig: record,
  dataCapture: record,
  maxLength: number,
  precision: number,
  step: only(isNumber, isString),
  currency: text,
  format: text,
  sort: text,
  addButtonLabel: words,
  itemLabel: words,
  avoidDuplicates: flag,
  definitionIdentifier: text,
  compoundType: text,
  columns: listOf(record),
  itemTemplate: text,
  value: anything,
};

/** A copy in which every member is what forms expect: one of another type counts as not given. */
export function readDefinition(definition: Definition): Definition {
  const read = recordOf({ fields: listOf(recordOf(field)), settings: record });
  return read(definition) as Definition;
}

/** Members that nobody here knows stay as they are. */
function recordOf<T extends object>(readers: Readers<T>): Reader {
  return (value) => {
    if (!isDictionary(value)) return undefined;
    const members = Object.entries(value).map(([key, member]) => {
      // Only the table's own keys count, so a member called `toString` isn't mistaken for one with
      // a reader.
      const usable = Object.hasOwn(readers, key) ? readers[key as keyof T](member) : member;
      // A null that its reader refuses goes silently, as it gave nothing anyway; a `maxLength` of
      // '3' goes with a warning.
      if (usable === undefined && member != null)
        console.warn(`readDefinition: '${key}' can't be used and counts as not given`, value);
      return [key, usable];
    });
    return Object.fromEntries(members.filter(([, member]) => member !== undefined));
  };
}
