/*
 * Puts descriptors together from finished properties and holds the helpers that index and sort
 * properties by their identifier.
 */
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { DataDescriptor, DataPropertyDescriptor, SkippedProperty } from './data-descriptor';

export function buildDescriptor(
  type: DataDescriptorType,
  propertyDescriptors: DataPropertyDescriptor[],
  skippedProperties: SkippedProperty[],
  isSearchable = true,
): DataDescriptor {
  return {
    type,
    propertyDescriptors,
    propertyDescriptorsMap: toPropertyDescriptorsMap(propertyDescriptors),
    isSearchable,
    skippedProperties,
  };
}

/** Of records that the user may not know about. */
export function emptyDescriptor(type: DataDescriptorType, identifier: string, name: string): DataDescriptor {
  return buildDescriptor(type, [], [{ identifier, name }], false);
}

export function toPropertyDescriptorsMap<T extends { identifier: string }>(properties: readonly T[]) {
  // When an identifier occurs twice, the later property wins in the map, though a list keeps both.
  return new Map(properties.map((property) => [property.identifier, property]));
}

export function sortByIdentifier<T extends { identifier: string }>(properties: T[]): T[] {
  // Sorts the given array in place and compares plainly, without regard to language: 'a' against
  // 'b' gives 0 - 1 = -1, and equal identifiers give 0 and keep their order.
  return properties.sort((a, b) => Number(a.identifier > b.identifier) - Number(a.identifier < b.identifier));
}
