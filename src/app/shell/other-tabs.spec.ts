import { TestBed } from '@angular/core/testing';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { OtherTabs } from './other-tabs';

it('hides the screen of who has signed out elsewhere at once, but never unsaved changes', () => {
  forgetVisits();
  const reload = vi.fn();
  const documentElement = document.createElement('div');
  const window = Object.assign(new EventTarget(), {
    localStorage,
    sessionStorage,
    navigator,
    document: { documentElement },
    location: { reload },
  });
  startCore({ providers: [{ provide: WindowWrapper, useValue: window }] });
  TestBed.inject(Authentication).userInfo = { id: '2', username: 'inspector' };
  TestBed.inject(OtherTabs).follow();
  const editedData = TestBed.inject(EditedDataService);
  const look = (tell?: () => void) => {
    tell?.();
    TestBed.tick();
    return [documentElement.hidden, reload.mock.calls.length];
  };

  expect(look(() => window.dispatchEvent(new Event('storage')))).toEqual([false, 0]);
  editedData.setEditedStatus({}, true);
  localStorage.removeItem('KnUser');
  const comeBack = () => dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  expect(look(comeBack)).toEqual([false, 0]);
  editedData.clearEdited();
  expect(look()).toEqual([true, 1]);
});
