/*
 * Plays two browser windows against each other that share one `localStorage`. The session under
 * test is signed in as user 2 of tenant north. A helper then writes to the store behind its back,
 * as another window would. The tests check whose token, user and tenant count afterwards, and that
 * neither window destroys what belongs to the other.
 */
import { TestBed } from '@angular/core/testing';
import { Client, TokenStorage } from '@sdk';
import { anyAnswer } from '@sdk/testing/local-platform';
import { watchFetch } from '@sdk/testing/watch-fetch';
import { forgetVisits, startCore } from '../testing/start-core';
import { Session } from './session';

const session = () => TestBed.inject(Session);
const stored = (...keys: string[]) => keys.map((key) => localStorage.getItem(key));

/** What another window leaves in the store that all share. */
const inAnotherWindow = (values: Record<string, unknown>) => {
  localStorage.setItem('KnToken', 'theirs');
  for (const [key, value] of Object.entries(values)) localStorage.setItem(key, String(value));
};
const colleague = { KnUser: '{"id":"3","username":"contractor"}' };

beforeEach(() => {
  forgetVisits();
  startCore({ korvane: { tenant: undefined, apiKey: 'key', apiSecret: 'secret' } });
  // The tenant has to come first: changing it ends the session, which would wipe a user and token
  // set before.
  session().tenant = 'north';
  session().user.value = { id: '2', username: 'inspector' };
  session().tokens.token = 'ours';
});

it.each([
  ['somebody else has signed in', colleague],
  ['its user has signed out', { KnUser: '' }],
  ['somebody has gone to another company', { VeldraTenant: 'south' }],
])('a window sends nothing, nor signs it, once %s elsewhere', async (_, values) => {
  const { requests } = watchFetch();
  inAnotherWindow(values);
  const client = TestBed.inject(Client);
  await expect(client.put(client.buildUrl('me'), {}, anyAnswer)).rejects.toThrow();
  expect([requests, session().isCurrent]).toEqual([[], false]);
  void session().tokens.clear();
  expect(stored('KnToken')).toEqual(['theirs']);
  // Users are compared by id alone, so the missing username does no harm; with tenant and id
  // matching again, the window goes on with the newer token.
  inAnotherWindow({ KnUser: '{"id":"2"}', VeldraTenant: 'north' });
  expect([TestBed.inject(TokenStorage).token, session().isCurrent]).toEqual(['theirs', true]);
});

it('who signs in from a window that was left open comes in the place of all others', () => {
  inAnotherWindow(colleague);
  session().tokens.expiresAt = '2027-01-03T12:00:00Z';
  session().tokens.token = 'new';
  expect([session().tokens.token, session().user.value]).toEqual(['new', null]);
  expect(stored('KnUser', 'VeldraTenant')).toEqual([null, 'north']);
});

it('a token that was renewed too late ends no session of somebody else', async () => {
  // Not awaited yet, so that the other window steps in while the renewal is under way.
  const renewal = session().tokens.setRefreshToken('renewed');
  inAnotherWindow({ ...colleague, KnRefreshToken: 'theirs' });
  await renewal;
  expect(stored('KnToken', 'KnRefreshToken')).toEqual(['theirs', 'theirs']);
});

it('a window in which nobody was signed in takes the session over', () => {
  session().user.value = null;
  inAnotherWindow(colleague);
  expect([session().tokens.token, session().isCurrent]).toEqual(['theirs', false]);
});

it('a window of a build for one company is drawn into no session of another', () => {
  startCore({ korvane: { tenant: 'north' } });
  session().user.value = null;
  const isCurrentBeside = (tenant: string) => {
    inAnotherWindow({ ...colleague, VeldraTenant: tenant });
    return session().isCurrent;
  };
  // South is closed to this build, so its user is ignored and the window stays current; north is
  // open to it, so a user there makes the window outdated.
  expect(['south', 'north'].map(isCurrentBeside)).toEqual([true, false]);
});
