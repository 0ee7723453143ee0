import { FieldType, coerceDataToTarget, isDictionary } from '@sdk';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { toDataTypeDescriptor } from '@library/data/to-data-type-descriptor';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../scope/scope';

/** A computed value in the shape that the field stores, or null when it has none. */
export function coerceToField(value: unknown, field: RuntimeField): unknown {
  // The input of a hierarchy takes units in any shape.
  if (field.type === FieldType.Hierarchy) return value;
  const coerced = coerceDataToTarget(value, toDataTypeDescriptor(field));
  if (field.type !== FieldType.Repeat || !Array.isArray(coerced)) return coerced;
  const items = [value].flat().filter(isDictionary);
  return items.map((item, index) => ({
    ...identityOf(item, field),
    ...(coerced[index] as Scope),
    ...listsIn(item, field),
  }));
}

/** An item stays the one that it is, also for its data source. */
function identityOf(item: Scope, { sourceConfig }: RuntimeField): Scope {
  const outputs = sourceConfig && 'mappings' in sourceConfig ? sourceConfig.mappings.map(({ to }) => to) : [];
  return Object.fromEntries(
    ['_id', '_display', ...outputs].filter((name) => name in item).map((name) => [name, item[name]]),
  );
}

function listsIn(item: Scope, { fields }: RuntimeField): Scope {
  const isList = ({ type }: RuntimeField) => type === FieldType.Repeat;
  const lists = fieldIterator(fields, undefined, { canDive: (field) => !isList(field), canIterate: isList });
  const members = [...lists].map(({ field }) => [
    field.identifier!,
    coerceToField(item[field.identifier!], field),
  ]);
  return Object.fromEntries(members.filter(([, items]) => items));
}
