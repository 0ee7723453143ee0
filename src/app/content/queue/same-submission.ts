import { FormData, isJSONObject, isNotNull } from '@sdk';

/** The platform writes these itself, whatever it was sent. */
const platformFields = new Set([
  '_rev',
  '_bucket',
  '_origin',
  '_seq',
  '_seqId',
  '_createdAt',
  '_createdBy',
  '_storedAt',
  '_lastModifiedAt',
  '_lastModifiedBy',
]);

/** Whether both records hold the same answers and steps, so that one may be the stored copy of the other. */
export function isSameSubmission(a: FormData, b: FormData): boolean {
  return contentOf(a) === contentOf(b);
}

/** Whether the record takes a step anew that the stored one has taken already: the platform accepts it no more. */
export function repeatsStep({ _history: own = [] }: FormData, { _history: stored = [] }: FormData): boolean {
  return stored.length > 0 && own.length <= stored.length;
}

function contentOf(record: FormData): string {
  const entered = Object.entries(record).filter(([key]) => !platformFields.has(key));
  return JSON.stringify(Object.fromEntries(entered), (_, value) => inFixedOrder(value));
}

/** What a database hands back may have lost its empty members and their order. */
function inFixedOrder(value: unknown): unknown {
  if (!isJSONObject(value)) return value;
  const members = Object.entries(value).filter(([, member]) => isNotNull(member));
  return Object.fromEntries(members.sort(([a], [b]) => (a < b ? -1 : 1)));
}
