/*
 * Gives the service a stored list and tenant settings, then compares the users it offers with what
 * it leaves in localStorage. List and settings have to be in place before the service is created,
 * since its constructor already drops outdated entries. The service offers only the current
 * tenant's users, while the stored list holds those of all tenants.
 */
import { TestBed } from '@angular/core/testing';
import { ModalService } from '@library/kit/modal/modal.service';
import { AuthProvider, TenantSettings } from '@sdk';
import { subDays } from 'date-fns';
import { Config } from '../config/app-config';
import { forgetVisits, startCore } from '../testing/start-core';
import { SavedUser, SavedUsersService } from './saved-users-service';

const savedUsers = () => TestBed.inject(SavedUsersService);
const usernames = () => savedUsers().users.map(({ username }) => username);
const stored = () => JSON.parse(localStorage.getItem('KnSavedUsers') ?? '[]') as SavedUser[];

const entry = (username: string, daysAgo: number, more: object = {}) => ({
  username,
  tenant: 'default',
  lastLogin: subDays(new Date(), daysAgo).toISOString(),
  ...more,
});

/**
 * What is passed wins over the defaults, even an explicit undefined; null leaves the tenant
 * without any settings.
 */
function start(users: (object | null)[] = [], settings: Partial<TenantSettings> | null = {}): void {
  localStorage.setItem('KnSavedUsers', JSON.stringify(users));
  startCore();
  const azure = { id: 12, type: AuthProvider.Azure };
  TestBed.inject(Config).korvane.tenantSettings = settings && {
    name: 'Acme',
    rememberMe: true,
    authProviders: [azure],
    ...settings,
  };
}

describe('SavedUsersService', () => {
  beforeEach(forgetVisits);

  // The limit itself still counts: without a setting it is 30 days, so 30 days ago stays and 31
  // goes. With a limit of 1 only today's entry is left.
  it.each([
    [undefined, ['today', 'month']],
    [1, ['today']],
  ])('keeps users for %s days', (rememberMeExpiryDays, expected) => {
    start([entry('month', 30), entry('old', 31), entry('today', 0)], { rememberMeExpiryDays });
    expect(usernames()).toEqual(expected);
    expect(stored()).toHaveLength(expected.length);
  });

  it('checks the providers of the current tenant, and leaves other tenants alone', () => {
    const other = entry('other', 50, { tenant: 'other', providerId: '99' });
    // The first entry has only a provider type, which matches Azure, and so receives the
    // identifier 12. Provider 13 is not among the tenant's, so its user is dropped.
    start([
      entry('renamed', 1, { authProvider: 'Azure' }),
      entry('gone', 2, { providerId: '13' }),
      entry('kept', 3, { providerId: '12' }),
      other,
    ]);
    expect(savedUsers().users).toMatchObject([
      { username: 'renamed', providerId: '12' },
      { username: 'kept', providerId: '12' },
    ]);
    savedUsers().remove('kept');
    expect(stored().map(({ username }) => username)).toEqual(['renamed', 'other']);
    // 50 days old and with an unknown provider, it would fail both checks, but these apply to the
    // current tenant alone.
    expect(stored()[1]).toEqual(other);
  });

  it('starts with whatever has come to stand in the list', () => {
    // An entry counts only if username, tenant and lastLogin are all strings, so a null, a missing
    // tenant and a null date each rule one out.
    start([null, { username: 'nobody' }, entry('ada', 1), entry('undated', 1, { lastLogin: null })]);
    expect(usernames()).toEqual(['ada']);
  });

  it('forgets nobody while the settings of the tenant are missing', () => {
    // Without settings, entries pass unchecked; otherwise the write that adds ada would drop the
    // others for good.
    start([entry('azure', 1, { providerId: '12' })], null);
    savedUsers().add('ada');
    expect(usernames()).toEqual(['ada', 'azure']);
  });

  it('follows the wish of a user with a password, and remembers the project', async () => {
    start([entry('ada', 3), entry('ben', 1)]);
    const ada = { id: '1', username: 'ada' };
    savedUsers().updateProject(ada, 'harbour');
    // Adding writes a new entry with the present time, which puts ada before ben, and takes the
    // project over from the former one.
    await savedUsers().rememberUser(ada, true);
    expect(usernames()).toEqual(['ada', 'ben']);
    expect(savedUsers().userProject(ada)).toBe('harbour');
    await savedUsers().rememberUser(ada, false);
    expect(usernames()).toEqual(['ben']);
  });

  it('asks a user of a provider once, where the provider wants that', async () => {
    const auth0 = { id: 7, type: AuthProvider.Auth0, features: { rememberUserDesktop: true } };
    start([], { authProviders: [auth0, { id: 8, type: AuthProvider.Okta }] });
    const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(true);
    const ada = { id: '1', username: 'ada' };
    // Provider 8 has no features that allow remembering, so the answer is no before any question
    // is put.
    await savedUsers().rememberUser(ada, undefined, '8');
    expect(usernames()).toEqual([]);
    await savedUsers().rememberUser(ada, undefined, '7');
    // By now ada is saved with provider 7, which counts as consent: the sign-in is renewed without
    // a second question.
    await savedUsers().rememberUser(ada, undefined, '7');
    expect(usernames()).toEqual(['ada']);
    expect(ask).toHaveBeenCalledTimes(1);
  });

  it('does nothing where the tenant does not remember users', async () => {
    start([], { rememberMe: undefined });
    await savedUsers().rememberUser({ username: 'ada' }, true);
    expect(stored()).toEqual([]);
  });
});
