import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { DataProperty, Finding, SkippedProperty } from './data-descriptor';

/** The requested identifiers with every path that leads to them; nothing means all properties. */
export function expandIdentifiers(
  kind: DataDescriptorType,
  identifiers?: readonly string[],
): Set<string> | undefined {
  return identifiers && new Set(identifiers.flatMap((identifier) => withPrefixes(identifier, kind)));
}

function withPrefixes(identifier: string, kind: DataDescriptorType): string[] {
  if (kind === DataDescriptorType.Users && identifier.startsWith('company.')) return [identifier];
  const segments = identifier.split('.');
  return segments.map((_, index) => segments.slice(0, index + 1).join('.'));
}

/** Keeps what was requested, and adds to `skipped` what was requested in vain. */
export function markMissingProperties<T extends { identifier: string }>(
  properties: T[],
  skipped: SkippedProperty[],
  requested?: ReadonlySet<string>,
): T[] {
  if (!requested) return properties;
  const known = new Set([...properties, ...skipped].map(({ identifier }) => identifier));
  for (const identifier of requested) {
    if (!known.has(identifier)) skipped.push({ identifier, name: 'Unknown property' });
  }
  return properties.filter(({ identifier }) => requested.has(identifier));
}

/** Puts the reason against a property in its place. */
export function denyProperties(
  properties: readonly DataProperty[],
  reasons: ReadonlyMap<string, string>,
): Finding[] {
  return properties.map((property) => {
    const name = reasons.get(property.identifier);
    return name ? { identifier: property.identifier, name } : property;
  });
}
