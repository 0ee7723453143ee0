/*
 * Follows a permission from its list form to an answer about one field: normalizing decides which
 * path an action is asked on, mapping turns the path into a pattern, and merging joins the field
 * lists of several grants. The functions are called directly, without an Angular injector.
 */
import { PermissionAction, UserPermission } from '@sdk';
import { normalizePermissions } from './normalize-permissions';
import { getBucketDocumentPath, getUserPath } from './resource-paths';
import { isFieldGranted, mapToUserPermissionInfo, mergePermissionsFields } from './user-permission-info';

const { List, Read, Update } = PermissionAction;

const permission = (path: string, ...actions: PermissionAction[]): UserPermission => ({
  path: path.split('/'),
  actions: actions.map((name) => ({ name })),
});

describe('permissions', () => {
  // List stays on the collection, while Read and Update move to its items. A collection left
  // without actions keeps its entry, hence the two spaces in the second case.
  it.each([
    ['users', [List, Update], ['users: List name', 'users/?: Update name']],
    ['projects', [Read], ['projects:  name', 'projects/?: Read name']],
    ['users/?', [Read], ['users/?: Read name']],
    ['projects/7', [Read], ['projects/7: Read name']],
  ])('on %s are asked on the single item: %j', (path, actions, expected) => {
    const normalized = normalizePermissions([{ ...permission(path, ...actions), fields: ['name'] }]);
    const texts = normalized.map(
      ({ path, actions, fields }) => `${path.join('/')}: ${actions.map((a) => a.name)} ${fields}`,
    );
    expect(texts).toEqual(expected);
  });

  // A question mark fills one segment and stops at the slash; a star takes the rest of the path
  // and so matches nothing when more segments follow it. Brackets and dots in a name stand for
  // themselves.
  it.each([
    ['projects/?/buckets/*', 'projects/12/buckets/incidents/docs/7', true],
    ['users/?', 'users/42', true],
    ['users/?', 'users/42/permissions', false],
    ['users', 'users/42', false],
    ['users/*/permissions', 'users/42/permissions', false],
    ['projects/a.(b', 'projects/a.(b', true],
    ['projects/a.b', 'projects/axb', false],
  ])('on %s cover %s: %s', (path, asked, covered) => {
    expect(mapToUserPermissionInfo(permission(path)).pathRegEx.test(asked)).toBe(covered);
  });

  it('without a list of fields cover every field', () => {
    const everything = mapToUserPermissionInfo({ ...permission('users/?', Update), fields: [] });
    expect(isFieldGranted('name', Update, everything)).toBe(true);
    // Neither list names phone, so writing it is refused; reading is granted because no readFields
    // exist. Adding the grant without a list lifts the limit.
    const some = [{ fields: ['name'] }, { fields: ['email'] }];
    const merged = mergePermissionsFields(some);
    expect(merged).toEqual({ fields: ['name', 'email'] });
    expect(isFieldGranted('phone', Update, merged)).toBe(false);
    expect(isFieldGranted('phone', Read, merged)).toBe(true);
    expect(isFieldGranted('phone', Update, mergePermissionsFields([...some, everything]))).toBe(true);
  });
});

it('builds the path of any one item when no identifier is known', () => {
  expect(getUserPath('')).toEqual(['users', '?']);
  expect(getBucketDocumentPath('12', 'incidents', 7)).toEqual([
    'projects',
    '12',
    'buckets',
    'incidents',
    'docs',
    '7',
  ]);
});
