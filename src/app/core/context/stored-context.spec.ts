/*
 * Checks which project a window opens when several windows share one local storage. `leave` plays
 * another window by writing the shared entries, and `start` loads this window anew and tells its
 * project and preview. The session storage stays between starts, as it does when a tab is
 * reloaded.
 */
import { TestBed } from '@angular/core/testing';
import { Authentication } from '../session/auth-service';
import { forgetVisits, startCore } from '../testing/start-core';
import { AppContextProvider } from './app-context-provider';
import { StoredContext } from './stored-context';
import { WindowProject } from './window-project';

const [harbour, depot] = ['harbour', 'depot'].map((id) => ({ id, name: id }));
const [inspector, manager] = ['2', '3'].map((id) => ({ id, username: `user ${id}` }));

/** What another window has left in the store that all share. */
function leave(user: object, project: object, preview: boolean): void {
  // Written past the services, so that this window does not take the change for its own.
  localStorage.setItem('KnUser', JSON.stringify(user));
  localStorage.setItem('VeldraProject', JSON.stringify(project));
  localStorage.setItem('VeldraPreview', JSON.stringify(preview));
}

/** The window, loaded anew. */
function start() {
  startCore();
  const { project, preview } = TestBed.inject(StoredContext);
  return [project?.id, preview];
}

// Every case begins with the inspector signed in and the window in "harbour".
beforeEach(() => {
  forgetVisits();
  startCore();
  TestBed.inject(Authentication).userInfo = inspector;
  TestBed.inject(StoredContext).project = harbour;
});

it('a window stays in its project when another has opened one, also one that only showed it', () => {
  leave(inspector, depot, true);
  expect(start()).toEqual(['harbour', false]);
  // Without its session storage the next start is that of a new window, which takes over what was
  // left last.
  sessionStorage.clear();
  leave(inspector, depot, true);
  expect(start()).toEqual(['depot', true]);
  leave(inspector, harbour, false);
  // The new window has made "depot" its own by now, preview included.
  expect(start()).toEqual(['depot', true]);
});

it('a window follows who has signed in after its user', () => {
  // The manager is another user than the one this window belonged to, so its "harbour" no longer
  // counts.
  leave(manager, depot, true);
  expect(start()).toEqual(['depot', true]);
});

it('a window goes back to its project once its user has signed in again elsewhere, unless it was refused', () => {
  const signInElsewhere = () => {
    for (const key of ['KnUser', 'VeldraProject']) localStorage.removeItem(key);
    // While nobody is signed in the window shows no project, yet it must not forget its own.
    expect(start()).toEqual([undefined, false]);
    leave(inspector, depot, false);
  };
  signInElsewhere();
  expect(start()).toEqual(['harbour', false]);
  // A refused project is not returned to, so the window takes the shared one.
  TestBed.inject(WindowProject).refuse();
  signInElsewhere();
  expect(start()).toEqual(['depot', false]);
});

it('a link that is opened beside a window finds its project, whatever happens in the background', () => {
  // Without the focus the window counts as being in the background.
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false);
  const latest = () => (JSON.parse(localStorage.getItem('VeldraProject')!) as typeof harbour).id;
  leave(inspector, depot, true);
  start();
  // A change in the background must leave the shared entries alone.
  TestBed.inject(StoredContext).project = { ...harbour, name: 'Renamed' };
  expect([latest(), localStorage.getItem('VeldraPreview')]).toEqual(['depot', 'true']);
  TestBed.inject(WindowProject).share();
  // Sharing replaces both entries: "harbour" is no preview, so that entry goes away.
  expect([latest(), localStorage.getItem('VeldraPreview')]).toEqual(['harbour', null]);
  leave(inspector, depot, true);
  hasFocus.mockReturnValue(true);
  // A window with the focus shares its project as soon as it starts.
  start();
  expect(latest()).toBe('harbour');
});

it('a sign-out forgets the project of the window', () => {
  // Not awaited: the project has to be forgotten before the first wait within `clear`.
  void TestBed.inject(Authentication).clear();
  leave(inspector, depot, true);
  expect(start()).toEqual(['depot', true]);
});

it('expressions read the company of a former visit only while it is the user’s', () => {
  TestBed.inject(StoredContext).company = { id: '1', name: 'North Cranes' };
  // The stored company has the id "1", so it is left out as soon as the user belongs to "2".
  const isRead = ['1', '2'].map((id) => {
    TestBed.inject(Authentication).userInfo = { ...inspector, company: { id, name: 'Cranes' } };
    return 'company' in TestBed.inject(AppContextProvider).get();
  });
  expect(isRead).toEqual([true, false]);
});
