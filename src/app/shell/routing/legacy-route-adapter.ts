/*
 * Rewrites an old address in three steps: it is cut into segments with their parameters, the first
 * segment chooses a rule, and the rule builds the new address from the parts it needs. A rule that
 * does not apply gives undefined, and transform then hands back the original text. Nothing is kept
 * between calls.
 */
import { firstNewSegment, formerNewSegment } from '@app/core/route-segments';

export interface LegacyRouteSegment {
  path: string;
  params: Record<string, string>;
}

/** Turns the addresses of earlier releases, which links still carry, into those of this one. */
export const LegacyRouteAdapter = Object.freeze({
  parse(url: string): LegacyRouteSegment[] {
    return url
      .split('/')
      .filter(Boolean)
      .map((part) => {
        // Empty parts, as from a leading or double slash, are gone by now; what is caught here is
        // a part of blanks only.
        if (!part.trim()) throw new Error(`LegacyRouteAdapter.parse: "${url}" bad format`);
        const [path, ...params] = part.split(';');
        return { path, params: parseParams(params) };
      });
  },

  transform(url: string): { url: string; transformed: boolean } {
    const transformed = rewrite(LegacyRouteAdapter.parse(url));
    return transformed === undefined ? { url, transformed: false } : { url: transformed, transformed: true };
  },
});

/** Whatever is no pair of a name and a value means nothing. */
function parseParams(params: string[]): Record<string, string> {
  // Blank pieces are dropped before counting: "id=" leaves one piece and "id=1=2" three, so both
  // are ignored, while "id= 12" gives 12.
  const pairs = params.map((param) => param.split('=').filter((piece) => piece.trim()));
  return Object.fromEntries(
    pairs.filter(({ length }) => length === 2).map(([name, value]) => [name.trim(), value.trim()]),
  );
}

function rewrite(segments: LegacyRouteSegment[]): string | undefined {
  const [first] = segments;
  switch (first?.path) {
    case undefined:
      return undefined;
    case '~sign-in':
      return rewriteSignIn(segments);
    case '~form':
      return rewriteForm(first);
    case '~page':
      // A value is never empty after parseParams, so this gives either an address or undefined.
      return first.params['id'] && `/~page/${first.params['id']}`;
    case 'n':
      return rewriteNode(segments);
    default:
      return rewriteTable(segments);
  }
}

function rewriteSignIn([first, second]: LegacyRouteSegment[]): string {
  // Only the parameters of the segment that counts survive: ~sign-in;a=1/new;b=2 becomes
  // /~sign-in/new;b=2.
  const isNew = second?.path === 'new';
  const params = Object.entries((isNew ? second : first).params).map(([name, value]) => `;${name}=${value}`);
  return `/~sign-in${isNew ? '/new' : ''}${params.join('')}`;
}

function rewriteForm({ params }: LegacyRouteSegment): string | undefined {
  const { bucket, definitionIdentifier, id } = params;
  // Exactly one of the two must be there; with both or neither the target would be unclear.
  if (!bucket || !!definitionIdentifier === !!id) return undefined;
  return id ? `/form-data/${bucket}/${id}` : `/${definitionIdentifier}`;
}

function rewriteNode([, node, content, record, action]: LegacyRouteSegment[]): string | undefined {
  // The test for a record comes first, because content is certain to exist only when a record
  // follows it.
  if (!record || ['dashboard', 'iframe', 'custom', 'pdf-viewer'].includes(content.path)) return undefined;
  // Under a node a record is rewritten only together with ~edit; ~detail alone stays as it is.
  const isEdit = record.path === '~detail' && action?.path === '~edit';
  const isNew = record.path === firstNewSegment;
  const id = isEdit ? record.params['id'] : isNew ? record.params['definitionIdentifier'] : undefined;
  return id && `/n/${node.path}/${content.path}/${id}`;
}

function rewriteTable([table, record, action]: LegacyRouteSegment[]): string | undefined {
  if (record?.path === firstNewSegment) {
    return `/${table.path}/${record.params['definitionIdentifier'] ?? formerNewSegment}`;
  }
  const id = record?.path === '~detail' && record.params['id'];
  if (!id) return undefined;
  // Without an action the record opens in detail: claims/~detail;id=9 becomes
  // /claims/9;mode=detail, and with ~edit behind it /claims/9. Any other action leaves the address
  // alone.
  if (!action) return `/${table.path}/${id};mode=detail`;
  return action.path === '~edit' ? `/${table.path}/${id}` : undefined;
}
