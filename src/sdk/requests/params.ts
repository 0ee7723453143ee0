/*
 * Merges params and writes them, or a finished query text, behind an address.
 */
import { QueryParams } from '../api/query-params';
import { isBoolean, isNotNull, isNumber, isString } from '../guards';
import { Q } from '../query/q';
import { stringifyQuery } from '../query/stringify-query';

export type Params = Record<string, unknown>;

/** Params take the place of the query text. */
export function appendParamsToUrl(url: string, params?: Params | null, query?: string | null): string {
  // Counts the keys before unwritable values are skipped, so { none: undefined } still displaces
  // the query and gives a bare "?".
  if (params && Object.keys(params).length > 0) return `${url}?${encodeParams(params)}`;
  return query ? `${url}?${query}` : url;
}

/** Drops what has no value. */
export function purgeParams(params?: Params | null): Params {
  return Object.fromEntries(Object.entries(params ?? {}).filter(([, value]) => isNotNull(value)));
}

export function mergeParams(...sets: (Params | null | undefined)[]): Params {
  // Purging comes before merging, so a later null cannot blank an earlier value: { a: 1, b: 1 }
  // and { a: 2, b: null } give { a: 2, b: 1 }.
  return Object.assign({}, ...sets.map(purgeParams));
}

/** The options' own params win. */
export function amendOptionsParams<T extends { params?: Params }>(
  params: Params | null | undefined,
  options: T | null | undefined,
): T & { params: Params } {
  // Spreading null or undefined adds nothing, so missing options still give an object with params.
  return { ...(options as T), params: mergeParams(params, options?.params) };
}

export function composeDownloadUrl(url: string, format: string, query?: Q | null): string {
  const text = stringifyQuery(query);
  return `${url}?${QueryParams.Format}=${format}${text ? `&${text}` : ''}`;
}

function encodeParams(params: Params): string {
  const encoded = new URLSearchParams();
  for (const [key, value] of Object.entries(params)) {
    // Lists, objects and null are left out without an error.
    if (isString(value) || isNumber(value) || isBoolean(value)) encoded.set(key, String(value));
  }
  return encoded.toString();
}
