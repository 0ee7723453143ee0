/*
 * Turns whatever was thrown into an error of the family and returns unchanged what already belongs
 * to it. The work is layered: `ensureKnRequestError` builds on `ensureKnError`, which builds on
 * `ensureError`, and each new wrapper takes over the name and stack of the error beneath, so the
 * first origin survives. A type or code that is read from a foreign value is kept only when
 * `ErrorType` or the status table knows it.
 */
import { isDictionary, isNumber, isString, isValueOfNumberEnumType } from '../guards';
import { ErrorType } from './error-type';
import { KnError, KnRequestError } from './kn-error';
import { getErrorType, getReasonPhrase, isKnownStatus, toKnownStatus } from './status';

/** The name that every abort exception carries. */
export const DOMExceptionAbortErrorName = 'AbortError';

const isErrorType = isValueOfNumberEnumType<ErrorType>(ErrorType);

/** Ask this before any `ensureKn…`: whoever aborted wants no error shown. */
export function isAbortError(value: unknown): value is DOMException {
  return value instanceof DOMException && value.name === DOMExceptionAbortErrorName;
}

/**
 * Goes by shape, so an Error of another class passes when it has a numeric `type`. Null passes as
 * data, because its `typeof` is 'object', but a text does not; callers therefore try `instanceof`
 * first.
 */
export function isKnError(value: unknown): value is KnError {
  return (
    value instanceof Error &&
    isDictionary(value) &&
    isNumber(value['type']) &&
    (value['data'] === undefined || typeof value['data'] === 'object')
  );
}

/**
 * The code may be absent, but one that is present must be a known status: 404 passes, 999 does
 * not.
 */
export function isKnRequestError(value: unknown): value is KnRequestError {
  if (!isKnError(value)) return false;
  const { code } = value as KnRequestError;
  return code === undefined || readStatus(code) !== undefined;
}

/**
 * An Error comes back as it is and `message` is then ignored. An empty `message` counts as none.
 */
export function ensureError(value: unknown, message?: string): Error {
  if (value instanceof Error) return value;
  return new Error(message || describeThrown(value));
}

export function ensureKnError(value: unknown, message?: string): KnError {
  if (value instanceof KnError || isKnError(value)) return value;
  const base = ensureError(value, message);
  // The value may be an Error with extra fields or a plain object. From anything else both fields
  // are undefined, and the type becomes `Unknown`.
  const { type, data } = isDictionary(value) ? value : {};
  return withOrigin(new KnError(base.message, readErrorType(type), data), base);
}

export function ensureKnRequestError(value: unknown, message?: string): KnRequestError {
  if (value instanceof KnRequestError || isKnRequestError(value)) return value;
  const base = ensureKnError(value, message);
  // Read from the original value, since a wrapper made by `ensureKnError` carries no code.
  const code = isDictionary(value) ? readStatus(value['code']) : undefined;
  return withOrigin(new KnRequestError(base.message, base.type, base.data, code), base);
}

/**
 * Throws for an unlisted status below 500, such as 460, unless a message is given; unlisted ones
 * from 500 up become 502.
 */
export function getKnRequestErrorByStatusCode(status: number, message?: string): KnRequestError {
  const code = toKnownStatus(status);
  return new KnRequestError(message ?? getReasonPhrase(code), getErrorType(code), undefined, code);
}

/**
 * Changes the error it is given, so pass a newly made one.
 */
function withOrigin<T extends Error>(error: T, origin: Error): T {
  error.name = origin.name;
  error.stack = origin.stack;
  return error;
}

function describeThrown(value: unknown): string {
  try {
    return `This value was thrown as is, not through an Error: ${JSON.stringify(value)}`;
  } catch {
    return '[Unable to stringify the thrown value]';
  }
}

function readErrorType(value: unknown): ErrorType | undefined {
  const type = readInteger(value);
  return isErrorType(type) ? type : undefined;
}

function readStatus(value: unknown): number | undefined {
  const status = readInteger(value);
  return status !== undefined && isKnownStatus(status) ? status : undefined;
}

/** Kinds and statuses arrive as numbers or as text. */
function readInteger(value: unknown): number | undefined {
  // Fractions and trailing text are cut off: 404.9 and '404 ' both give 404, while 'abc' gives NaN
  // and so undefined.
  const integer = isNumber(value) ? Math.trunc(value) : isString(value) ? parseInt(value, 10) : NaN;
  return Number.isNaN(integer) ? undefined : integer;
}
