/*
 * Checks that table preferences are stored per user and project, that malformed stored data is
 * taken for none, and that removing one table spares the rest. Each test enters as some user, and
 * what is stored outlasts an entry, so entering again shows what a later visit finds.
 */
import { TestBed } from '@angular/core/testing';
import { Authentication } from './session/auth-service';
import { forgetVisits, startCore } from './testing/start-core';
import { UserPreferencesService } from './user-preferences-service';

const hidden = { columns: [{ name: 'crew', visible: false }] };

/**
 * Sets the user directly instead of signing in; null stands for nobody.
 */
function enter(user: string | null, projectId = 'harbour') {
  startCore({ korvane: { projectId } });
  TestBed.inject(Authentication).userInfo = user ? ({ id: user } as never) : null;
  return TestBed.inject(UserPreferencesService);
}

beforeEach(forgetVisits);

// The last expectation matters as much as the nulls: Ada's preferences survive the other entries
// and the attempt to save as nobody.
it('keeps the preferences of each user and project apart, and none of nobody', () => {
  enter('ada').saveTablePreferences('permits', hidden);
  expect(enter('noor').loadTablePreferences('permits')).toBeNull();
  expect(enter('ada', 'ferry').loadTablePreferences('permits')).toBeNull();
  enter(null).saveTablePreferences('permits', hidden);
  expect(enter(null).loadTablePreferences('permits')).toBeNull();
  expect(enter('ada').loadTablePreferences('permits')).toEqual(hidden);
});

// Saving after the failed reading shows that malformed data does not block the table for good.
it.each([
  ['no tables', []],
  ['a list of tables', { tables: [] }],
  ['columns of another shape', { tables: { permits: { columns: { site: true } } } }],
  ['an order without a name', { tables: { permits: { sort: 'site' } } }],
])('takes %s for none, and stores new ones over them', (_, stored) => {
  const preferences = enter('ada');
  preferences.userPreferences = stored as never;
  expect(preferences.loadTablePreferences('permits')).toBeNull();
  preferences.saveTablePreferences('permits', hidden);
  expect(preferences.loadTablePreferences('permits')).toEqual(hidden);
});

// Saving without preferences removes the entry of that table.
it('forgets one table alone', () => {
  const preferences = enter('ada');
  preferences.saveTablePreferences('permits', hidden);
  preferences.saveTablePreferences('cranes', hidden);
  preferences.saveTablePreferences('permits');
  expect([preferences.loadTablePreferences('permits'), preferences.loadTablePreferences('cranes')]).toEqual([
    null,
    hidden,
  ]);
});
