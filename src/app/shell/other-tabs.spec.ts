/*
 * Plays one tab whose session is changed from outside, by writing to the shared local storage and
 * sending the page events that make the tab look again. The first test covers which project the
 * tab leaves in storage and when it counts as left behind. The second follows a sign-out through
 * to the restart, then starts the application again to see what the new page remembers.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { StoredContext } from '@app/core/context/stored-context';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { Authentication } from '@app/core/session/auth-service';
import { SessionEnd } from '@app/core/session/session-end';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { page } from 'vitest/browser';
import { OtherTabs } from './other-tabs';

@Component({ selector: 'kv-test-search', template: '<input />' })
class Search {}

it('keeps a window that is looked at in its project, and links that are opened beside it', () => {
  forgetVisits();
  startCore();
  const [harbour, depot] = ['harbour', 'depot'].map((id) => ({ id, name: id }));
  TestBed.inject(Authentication).userInfo = { id: '2', username: 'inspector' };
  TestBed.inject(StoredContext).project = harbour;
  // Replaced, so that being left behind is only recorded and nothing restarts.
  const follow = vi.spyOn(TestBed.inject(SessionEnd), 'followOtherTab').mockResolvedValue();
  TestBed.inject(OtherTabs).follow();
  // Writes what another tab would, comes back to this one, and gives the project that is stored
  // afterwards.
  const latest = (user: object) => {
    localStorage.setItem('KnUser', JSON.stringify(user));
    localStorage.setItem('VeldraProject', JSON.stringify(depot));
    dispatchEvent(new Event('focus'));
    return (JSON.parse(localStorage.getItem('VeldraProject')!) as typeof depot).id;
  };
  // User 2 still owns the session, so the tab puts its own harbour back over depot. User 3 is
  // somebody else: depot stays, and the tab is left behind.
  expect([latest({ id: '2' }), latest({ id: '3' })]).toEqual(['harbour', 'depot']);
  // The effect that follows the other tab runs only now.
  TestBed.tick();
  expect(follow).toHaveBeenCalledOnce();
});

it('starts anew for who has signed out elsewhere and says why, once nothing is unsaved, unread or half typed', async () => {
  forgetVisits();
  const reload = vi.fn();
  // Stands in for the window so that a reload is counted and does not end the test. It hides the
  // global name below: storage events go to this object, while a bare dispatchEvent still reaches
  // the real window, where the page events are heard.
  const window = Object.assign(new EventTarget(), {
    localStorage,
    sessionStorage,
    navigator,
    location: { reload },
  });
  startCore({ providers: [{ provide: WindowWrapper, useValue: window }] });
  TestBed.inject(Authentication).userInfo = { id: '2', username: 'inspector' };
  TestBed.inject(OtherTabs).follow();
  vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue('/n/5;search=Miller');
  const editedData = TestBed.inject(EditedDataService);
  // The tick runs the effect and the timeout lets its promises finish. The result is the total of
  // reloads so far, not those of this event alone.
  const startsAfter = async (event: () => void) => {
    event();
    TestBed.tick();
    await new Promise((resolve) => setTimeout(resolve));
    return reload.mock.calls.length;
  };

  // The stored user is still the same, so the event changes nothing.
  expect(await startsAfter(() => window.dispatchEvent(new Event('storage')))).toBe(0);
  // From here on one obstacle takes over from the next: the edit, then the toast, then the typed
  // text. Each is in place before the former goes, so the total stays 0 until the last is gone.
  editedData.setEditedStatus({}, true);
  localStorage.removeItem('KnUser');
  const comeBack = () => dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  expect(await startsAfter(comeBack)).toBe(0);
  const toasts = TestBed.inject(ToastService);
  // Long enough that it cannot vanish by itself during the test.
  toasts.warning('Stored in the queue', { duration: 60_000 });
  expect(await startsAfter(() => editedData.clearEdited())).toBe(0);
  const modals = TestBed.inject(ModalService);
  TestBed.createComponent(ModalContainer);
  void modals.openFit(Search);
  const field = page.getByRole('textbox');
  await field.fill('Rope');
  expect(await startsAfter(() => toasts.remove(toasts.toasts()[0]))).toBe(0);
  expect(await startsAfter(() => modals.closeAll())).toBe(1);

  // The application as it starts after the reload, with what the former page left in the storage.
  startCore({ routes: [{ path: '**', children: [] }] });
  const access = TestBed.inject(UserAccessManager);
  const [auth, found] = [TestBed.inject(Authentication), [] as unknown[]];
  // User 3 asks first and gets nothing, and the address is still there for user 2, who had it
  // open.
  for (const id of ['3', '2']) {
    auth.userInfo = { id, username: 'ada' };
    found.push(access.grantedRedirectURL);
  }
  expect(found).toEqual([null, '/n/5;search=Miller']);
  const messages: unknown[] = [];
  // The reason is told with the first denial only; the second comes without a message.
  for (let denial = 0; denial < 2; denial++) {
    await access.deny();
    messages.push(access.deniedEvent.value.message);
  }
  expect(messages).toEqual([ShellTK.SessionEnded, undefined]);
});
