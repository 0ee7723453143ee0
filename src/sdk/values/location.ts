import { isDictionary, isNotNull, isNumber, isOptionalType, isStringTrimmedNotEmpty } from '../guards';

export interface GeoLocation {
  lat: number;
  lng: number;
  zoom?: number;
}

const addressTexts = [
  'formattedAddress',
  'room',
  'venue',
  'address1',
  'address2',
  'suburb',
  'city',
  'postcode',
  'state',
  'country',
] as const;

export type Address = Partial<Record<(typeof addressTexts)[number], string>> & {
  lat?: number | null;
  lng?: number | null;
  zoom?: number | null;
};

export function isGeoLocation(value: unknown): value is GeoLocation {
  return (
    isDictionary(value) &&
    isNumber(value['lat']) &&
    isNumber(value['lng']) &&
    isOptionalType(value['zoom'], isNumber)
  );
}

/** Whether a record says where it is. A coordinate may be 0; only both at 0 stand for no place. */
export const isPlaced = <T>(value: T): value is T & GeoLocation =>
  isDictionary(value) &&
  isNumber(value['lat']) &&
  isNumber(value['lng']) &&
  (value['lat'] !== 0 || value['lng'] !== 0);

/** An address has some text, no blank text, and either a whole position or none. */
export function isAddress(value: unknown): value is Address {
  return (
    isDictionary(value) &&
    addressTexts.some((key) => value[key] !== undefined) &&
    addressTexts.every((key) => isOptionalType(value[key], isStringTrimmedNotEmpty)) &&
    (isGeoLocation(value) || ![value['lat'], value['lng'], value['zoom']].some(isNotNull))
  );
}
