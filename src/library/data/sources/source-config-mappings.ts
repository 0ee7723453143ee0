/*
 * Makes the mappings for identifier and display text, and wraps a list of mappings together with
 * its indexes by source and by target. The indexes hold the same mapping objects as the list, not
 * copies.
 */
import { FieldType, isNotNull } from '@sdk';
import {
  DATA_SEED_DISPLAY,
  DATA_SEED_DISPLAY_LABEL,
  DATA_SEED_ID,
} from '@library/foundation/records/data-seed-keys';
import { SourceConfigMapping, SourceConfigMappings } from './source-config';

export function idMapping(from = 'id'): SourceConfigMapping {
  return { from, to: DATA_SEED_ID, label: 'Id', type: FieldType.Text };
}

export function displayMapping(from = 'id'): SourceConfigMapping {
  return { from, to: DATA_SEED_DISPLAY, label: DATA_SEED_DISPLAY_LABEL, type: FieldType.Text };
}

/** Of several mappings with the same source or target the last one is found. */
export function buildSourceConfigMappings(
  mappings: SourceConfigMapping[],
  outputDescriptors?: readonly { output: string }[],
): SourceConfigMappings {
  // Also resolves the descriptors, whose order then wins over that of the mappings. A descriptor
  // without a mapping is dropped.
  const mappingsTo: SourceConfigMappings['mappingsTo'] = indexBy(mappings, 'to');
  return {
    mappings,
    mappingsFrom: indexBy(mappings, 'from'),
    mappingsTo,
    mappingsVisibles: outputDescriptors
      ? outputDescriptors.map(({ output }) => mappingsTo[output]).filter(isNotNull)
      : mappings.filter(({ isVisible }) => isVisible === true),
  };
}

/**
 * `idMapping()` and `displayMapping()` both read 'id', so the index by source leads from 'id' to
 * whichever comes later.
 */
function indexBy(mappings: readonly SourceConfigMapping[], key: 'from' | 'to') {
  return Object.fromEntries(mappings.map((mapping) => [mapping[key], mapping]));
}
