import { FieldType, coerceDataToTarget } from '@sdk';
import { toDataTypeDescriptor } from '@library/data/to-data-type-descriptor';
import { RuntimeField } from '@library/data/runtime-definition';

/** A computed value in the shape that the field stores, or null when it has none. */
export function coerceToField(value: unknown, field: RuntimeField): unknown {
  // The input of a hierarchy takes units in any shape.
  return field.type === FieldType.Hierarchy ? value : coerceDataToTarget(value, toDataTypeDescriptor(field));
}
