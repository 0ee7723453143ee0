/*
 * Turns a result of the geocoder into the address that forms store. The components are first
 * sorted by their types, then put into the address fields, and fields without a text are left out.
 */
import type { Address } from '@sdk';
import type { GeocoderResult } from './google-maps';

/** The component types that an address shows, and whether by their long or their short name. */
const names = {
  street_number: 'long_name',
  route: 'long_name',
  locality: 'long_name',
  administrative_area_level_1: 'long_name',
  administrative_area_level_2: 'short_name',
  postal_code: 'short_name',
  country: 'long_name',
} as const;

export function toAddress(result: GeocoderResult): Address {
  const parts = new Map<string, string>();
  for (const component of result.address_components) {
    for (const type of component.types) {
      // A component can have several types and is kept under each one listed in `names`; if two
      // components share a type, the later one wins.
      if (type in names) parts.set(type, component[names[type as keyof typeof names]]);
    }
  }
  const address = {
    address1: [parts.get('street_number'), parts.get('route')].filter(Boolean).join(' ').trim(),
    suburb: parts.get('locality'),
    city: parts.get('administrative_area_level_2'),
    state: parts.get('administrative_area_level_1'),
    postcode: parts.get('postal_code'),
    country: parts.get('country'),
  };
  const filled = Object.fromEntries(Object.entries(address).filter(([, text]) => text));
  return { formattedAddress: result.formatted_address, ...filled };
}
