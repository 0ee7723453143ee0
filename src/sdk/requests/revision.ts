/*
 * Converts revisions between their bare form and the quoted form used in headers.
 */
import { HeaderKeys } from '../api/header-keys';
import { isNotNull } from '../guards';

/** The revision that a response names, without the quotes it travels in. */
export function getEtag(headers: Headers): { etag: string; weak: boolean } | undefined {
  // Quotes go first, so W/"3-abc" becomes W/3-abc and then 3-abc. A missing header and a pair of
  // quotes both end as undefined.
  const value = headers.get(HeaderKeys.Etag)?.replaceAll('"', '') ?? '';
  const weak = value.startsWith('W/');
  const etag = weak ? value.slice(2) : value;
  return etag ? { etag, weak } : undefined;
}

export function buildIfMatchHeaderValue(
  revisions: readonly (string | null | undefined)[] | null | undefined,
): string | undefined {
  // Undefined means no list or an empty one; a list of nulls gives an empty string.
  if (!revisions?.length) return undefined;
  return revisions
    .filter(isNotNull)
    .map((revision) => (isQuoted(revision) ? revision : `"${revision}"`))
    .join(', ');
}

function isQuoted(revision: string): boolean {
  return revision.startsWith('"') && revision.endsWith('"');
}
