import {
  AstNode,
  DataSourceInputType,
  DataSourceType,
  FieldType,
  VisibleFilterDescriptor,
  isDictionary,
  isString,
  isValueOfStringEnumType,
} from '@sdk';
import { DATA_SEED_DISPLAY, DATA_SEED_ID } from '@library/foundation/records/data-seed-keys';

/** A data source as definitions state it. */
export interface DataSourceConfig {
  type: DataSourceType;
  /** The bucket, collection, claim, external or named source. */
  id?: string;
  /** What each key of a seed is taken from. */
  outputs?: Record<string, string>;
  outputFields?: Record<string, { type?: FieldType; label?: string; isReportable?: boolean }>;
  /** What is shown along with a seed, in this order. */
  outputDescriptors?: { output: string; hideEmpty?: boolean; itemTemplate?: string }[];
  sort?: string;
  filter?: AstNode;
  visibleFilters?: VisibleFilterDescriptor[];
  findBy?: string;
  /** Expressions for the URL parameters of an external source. */
  inputs?: Record<string, string>;
  inputArgs?: { identifier: string; type?: DataSourceInputType; isRequired?: boolean }[];
}

const isDataSourceType = isValueOfStringEnumType(DataSourceType);

/** Reads the record, or the short text such as "users, username" or "collection:cities, name, state". */
export function parseDataSourceConfig(value: unknown): DataSourceConfig | undefined {
  if (isString(value)) return value ? parseText(value) : undefined;
  return isDictionary(value) ? (value as unknown as DataSourceConfig) : undefined;
}

function parseText(text: string): DataSourceConfig | undefined {
  const [source, fields] = cut(text, ',');
  const [word, id] = cut(source, ':');
  if (!word) {
    console.warn(`DataSource '${text}' invalid`);
    return undefined;
  }

  const type = word.charAt(0).toUpperCase() + word.slice(1);
  // A text has no room for what these two need.
  if (type === DataSourceType.Bucket || type === DataSourceType.External) {
    console.warn(`DataSource '${text}' is not allowed for 'bucket' and 'external' types`);
    return undefined;
  }
  if (!isDataSourceType(type) || !fields) return { type: DataSourceType.Named, id: word };
  if (type !== DataSourceType.Collection) return { type, outputs: parseOutputs(fields) };
  if (!id) {
    console.warn(`Collection dataSource ${text} missing <id> attribute`);
    return undefined;
  }
  const outputs = parseOutputs(fields);
  const display = outputs[DATA_SEED_DISPLAY];
  return { type, id, outputs: { ...outputs, [display]: display } };
}

function parseOutputs(fields: string): Record<string, string> {
  const [display, ...others] = fields.split(',').map((field) => field.trim());
  return {
    ...Object.fromEntries(others.filter(Boolean).map((field) => [field, field])),
    [DATA_SEED_ID]: 'id',
    [DATA_SEED_DISPLAY]: display || 'id',
  };
}

/** What stands before and after the first separator. */
function cut(text: string, separator: string): [string, string] {
  const [before, ...after] = text.split(separator);
  return [before.trim(), after.join(separator).trim()];
}
