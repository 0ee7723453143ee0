import { FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';

/** In the order in which they are shown. */
const known: Partial<Record<FieldType, readonly string[]>> = {
  [FieldType.Address]: ['address1', 'address2', 'suburb', 'city', 'state', 'postcode', 'country', 'map'],
  [FieldType.GeoLocation]: ['lat', 'lng', 'map'],
};

/** The parts of a place that a field shows. Without any the device alone fills it in. */
export const shownParts = ({ type, visibleFields }: RuntimeField): string[] =>
  (known[type] ?? []).filter((part) => visibleFields.includes(part));

/** Those that the user can fill in. */
export const openParts = (field: RuntimeField): string[] =>
  shownParts(field).filter((part) => !field.readOnlyFields.includes(part));

/**
 * The parts that must be there. Where the device alone can give them, it is the first of them: nobody could add what it
 * doesn't know. An address can't be marked on a map that nobody sees.
 */
export function requiredParts(field: RuntimeField, form: { readonly hasMaps: boolean }): string[] {
  const open = openParts(field);
  const canBeGiven = (part: string) => part !== 'map' || field.type !== FieldType.Address || form.hasMaps;
  const required = (open.length ? open : shownParts(field)).filter(
    (part) => field.requiredFields.includes(part) && canBeGiven(part),
  );
  return open.length ? required : required.slice(0, 1);
}
