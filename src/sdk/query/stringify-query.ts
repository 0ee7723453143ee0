import { Q } from './q';

/** The query text of a request; an apostrophe could end a quoted address. */
export function stringifyQuery(query: Q): string;
export function stringifyQuery(query: Q | null | undefined): string | undefined;
export function stringifyQuery(query: Q | null | undefined): string | undefined {
  return query?.stringify().replaceAll("'", '%27');
}
