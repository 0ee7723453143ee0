/*
 * Turns a record's number into a route to that record, after asking whether the user may read it.
 * The answer is the value itself, a link, or `undefined` for a refusal, so callers have to cope
 * with all three.
 */
import { Permissions } from '@app/core/permissions/permissions';
import { getBucketDocumentPath } from '@app/core/permissions/resource-paths';
import { formDataSegment } from '@app/core/route-segments';
import { DataDisplayValue } from '@library/data/display/data-display-value';
import { isDataDisplayRouterLinkValue } from '@library/display/values/value-guards';
import { PermissionAction, isStringNotEmpty } from '@sdk';

/** Lets the number of a record lead to it. Who may not read the record does not see its number. */
export function toBucketDocumentLink(
  value: DataDisplayValue | undefined,
  permissions: Permissions,
  projectId?: string,
  bucket?: string,
  id?: string,
): DataDisplayValue | undefined {
  if (!projectId || !bucket || !id) return value;
  const path = getBucketDocumentPath(projectId, bucket, id);
  // Has to stand before both ways of building a link, since each of them would carry the label
  // along.
  if (!permissions.may(PermissionAction.Read, path)) return undefined;
  const routerLink = ['/', formDataSegment, bucket, id];
  // An existing router link keeps its label and target and only changes its route. A filled string
  // becomes a link that opens in a new tab; other values pass unchanged.
  if (isDataDisplayRouterLinkValue(value)) return { ...value, routerLink };
  return isStringNotEmpty(value) ? { label: value, routerLink, target: '_blank' } : value;
}
