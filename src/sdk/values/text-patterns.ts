import { isString } from '../guards';

// One character before the sign is enough: a longer run would be tried from every place of a long text.
export const REGEXP_EMAIL = /.@.+$/;
export const REGEXP_WEBSITE = /^[a-zA-Z0-9:/]+.((\.[a-zA-Z0-9]+)+)$/;
export const REGEXP_TELEPHONE = /^[+]?[(]?[0-9]{3}[)]?[-\s.]?[0-9]{3}[-\s.]?[0-9]{4,6}$/;

/** A signature is a PNG image written as a data address. */
export const SIGNATURE_DATA_PREFIX = 'data:image/png;base64,';

export function isEmail(value: unknown): value is string {
  return isString(value) && REGEXP_EMAIL.test(value);
}

export function isWebsite(value: unknown): value is string {
  return isString(value) && REGEXP_WEBSITE.test(value);
}

export function isPhone(value: unknown): value is string {
  return isString(value) && REGEXP_TELEPHONE.test(value);
}

export function isSignature(value: unknown): value is string {
  return isString(value) && value.startsWith(SIGNATURE_DATA_PREFIX);
}
