/*
 * Derives the data type of a field, with the types of its parts where it has any. Lookups and
 * choices are described by the mappings of their source, repeats by their fields, for which
 * `toDataTypeDescriptor` is called again.
 */
import { DataType, DataTypeDescriptor, FieldType, fieldTypeToDataType } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { SourceConfig } from './sources/source-config';

interface DescribedField {
  identifier?: string;
  type: FieldType;
  precision?: number;
  sourceConfig?: SourceConfig;
  fields?: DescribedField[];
}

/** What a computed value has to become before a field can hold it. */
export function toDataTypeDescriptor(field: DescribedField): DataTypeDescriptor {
  const { precision, sourceConfig, fields } = field;
  const type = toDataType(field.type);
  switch (type) {
    case DataType.Number:
      return { type, precision };
    case DataType.DataSeed:
    case DataType.Choice:
      return { type, children: describeOutputs(sourceConfig) };
    case DataType.Repeat:
      return { type, children: describeFields(fields) };
    default:
      return { type };
  }
}

/**
 * Text is the fallback for a missing type and also for one without a data type, such as a section.
 */
const toDataType = (type?: FieldType) => (type && fieldTypeToDataType(type)) ?? DataType.String;

function describeOutputs(source?: SourceConfig) {
  // A named source carries no mappings, so its outputs stay undescribed.
  if (!source || !('mappings' in source)) return undefined;
  return Object.fromEntries(source.mappings.map(({ to, type }) => [to, { type: toDataType(type) }]));
}

/** Fields in groups lie beside the others; a nested repeat has records of its own. */
function describeFields(fields?: DescribedField[]) {
  // Used for both diving and iterating: a nested repeat is neither entered nor listed itself.
  const isNoRepeat = ({ type }: DescribedField) => type !== FieldType.Repeat;
  const options = { order: 'postOrder', canDive: isNoRepeat, canIterate: isNoRepeat } as const;
  const children: Record<string, DataTypeDescriptor> = {};
  for (const { field } of fieldIterator(fields, undefined, options)) {
    // A group without an identifier adds no entry of its own, but its fields are still visited. Of
    // equal identifiers the later one wins.
    if (field.identifier) children[field.identifier] = toDataTypeDescriptor(field);
  }
  return children;
}
