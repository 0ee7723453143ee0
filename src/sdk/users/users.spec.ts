/*
 * Pins down how users are read and reshaped: the status derived from activity and reason, the
 * context handed to expressions, the text shown for a role, and two migrations. The cases are
 * independent and share no state, so they may run in any order.
 */
import { UserStatus } from '../api/account-enums';
import { FieldType } from '../definitions/field-enums';
import {
  amendUserAddStatusRemoveIsActiveKORVANE7598,
  mapClaimsToClaimsRecordKORVANE7599,
} from './migrations';
import { getRoleDisplay, getRoleWithDisplay } from './role-display';
import { getUserFullName, mapUserToUserContext } from './user-context';
import { getUserStatus } from './user-status';

describe('users', () => {
  it('were active once if a reason was ever given', () => {
    // Activity is looked at first, so a reason left on an active user changes nothing.
    expect(getUserStatus({ isActive: true, lastActivationReason: 'left' })).toBe(UserStatus.Active);
    // Only null or undefined counts as no reason; a truthiness check would turn this empty one
    // into Pending.
    expect(getUserStatus({ isActive: false, lastActivationReason: '' })).toBe(UserStatus.Inactive);
    expect(getUserStatus({ isActive: false, lastActivationReason: null })).toBe(UserStatus.Pending);
    expect(getUserStatus(null)).toBeUndefined();
  });

  it('become the context of expressions without being changed', () => {
    const user = { id: '1', username: 'ann', firstName: ' ', lastName: 'Smith', isActive: true };
    // The blank first name is dropped from the full name, with no space left in front of "Smith".
    expect(mapUserToUserContext(user)).toEqual({
      ...user,
      claims: {},
      status: UserStatus.Active,
      fullName: 'Smith',
    });
    // The claims are added to a new object; the caller's user must stay as it was.
    expect(user).not.toHaveProperty('claims');
    expect(getUserFullName({ firstName: 'Ann', lastName: 'Lee' })).toBe('Ann Lee');
    expect(getUserFullName({})).toBeNull();
  });

  it('show their roles with the label', () => {
    expect(getRoleDisplay({ name: 'Admin', label: 'Administrators' })).toBe('Admin (Administrators)');
    expect(getRoleWithDisplay({ name: 'Admin', label: '' }).display).toBe('Admin');
    const shown = { name: 'Admin', display: 'Boss' };
    // A role that already has a display comes back as the same object, hence toBe rather than
    // toEqual.
    expect(getRoleWithDisplay(shown)).toBe(shown);
  });

  it.each<[Record<string, unknown>, Record<string, unknown>]>([
    [{ isActive: false }, { status: 'Pending' }],
    [
      { isActive: false, lastActivationReason: 'left' },
      { status: 'Inactive', lastActivationReason: 'left' },
    ],
    [
      { isActive: true, lastActivationReason: null },
      { isActive: true, lastActivationReason: null },
    ],
    [
      { isActive: true, status: 'Inactive' },
      { isActive: true, status: 'Inactive' },
    ],
  ])('of the older form %j become %j', (user, amended) => {
    // Works in place, so the argument itself is compared. An inactive user swaps isActive for a
    // status; an active one, or one that has a status, stays untouched.
    amendUserAddStatusRemoveIsActiveKORVANE7598(user);
    expect(user).toEqual(amended);
  });

  it('have their claims typed by descriptors, where the value allows it', () => {
    // "x" can't be read as a number and stays text, while a single value for a list type is
    // wrapped. The type toString has no descriptor and must not be confused with the inherited
    // method.
    const claims = Object.entries({ n: '42', x: 'x', b: 'true', list: 'one', toString: '7' });
    const descriptors = Object.fromEntries(
      Object.entries({
        n: FieldType.Number,
        x: FieldType.Number,
        b: FieldType.Bool,
        list: FieldType.TextArray,
      }).map(([type, fieldType]) => [`claims.${type}`, { type: fieldType }]),
    );
    expect(
      mapClaimsToClaimsRecordKORVANE7599(
        claims.map(([type, value]) => ({ type, value })),
        descriptors,
      ),
    ).toEqual({ n: 42, x: 'x', b: true, list: ['one'], toString: '7' });
  });
});
