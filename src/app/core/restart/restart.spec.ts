/*
 * Checks when Restart may reload the page: for news only while nobody is at work, for the user
 * only after consent if something would get lost. Each test starts a core whose window has a
 * counted reload in place of the real one, then acts like a user through DOM events or the
 * services that Restart asks. Promises held open by the tests stand for saves, system prompts and
 * token renewals under way.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { SystemPrompts } from '@library/foundation/device/system-prompts';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { Client } from '@sdk';
import { EditedDataService } from '../edited-data/edited-data-service';
import { startCore } from '../testing/start-core';
import { Restart } from './restart';

@Component({ template: '' })
class Screen {}

/**
 * Shared by the tests, so it is reset before each of them.
 */
const reload = vi.fn();
/**
 * Makes a new event at each call and lets it bubble, so that listeners further up the document
 * hear it too.
 */
const does = (event: string) => () => void document.body.dispatchEvent(new Event(event, { bubbles: true }));
/**
 * Stays pending for the length of a test. The cases read it inside functions, because it is
 * replaced after each test.
 */
let over = Promise.withResolvers<void>();

/**
 * The input has to be in the document for its click to bubble up there. Preventing the default
 * keeps the browser from opening a real file chooser.
 */
function choosePhoto(): void {
  const chooser = Object.assign(document.createElement('input'), { type: 'file' });
  chooser.addEventListener('click', (event) => event.preventDefault());
  document.body.append(chooser);
  chooser.click();
  chooser.remove();
}

/**
 * The focused frame becomes the active element of the page, the only sign of work inside it that
 * Restart can see. It outlasts a navigation, so the next screen is not free either.
 */
function typeInFrame(): void {
  const frame = document.createElement('iframe');
  document.body.append(frame);
  frame.focus();
}

function start(): Restart {
  const routes = [{ path: '**', component: Screen }];
  const window = { location: { reload }, localStorage, sessionStorage, navigator };
  startCore({ routes, providers: [{ provide: WindowWrapper, useValue: window }] });
  return TestBed.inject(Restart);
}

beforeEach(() => void reload.mockReset());
// A frame left behind would keep the focus and block restarts in later tests. The old promise is
// resolved before it is replaced, so that what waits for it can end.
afterEach(() => {
  document.querySelectorAll('iframe').forEach((frame) => frame.remove());
  over.resolve();
  over = Promise.withResolvers();
});

describe('news', () => {
  // The numbers are the reloads expected at once and after moving to the next screen. A press, 0
  // and 1, counts only against the screen it happened on; an open question or unsaved data, 0 and
  // 0, holds on both.
  it.each([
    ['nobody has done anything', () => undefined, 1, 1],
    ['somebody has pressed', does('pointerdown'), 0, 1],
    ['somebody has scrolled', does('wheel'), 0, 1],
    ['somebody has dictated', does('input'), 0, 1],
    ['somebody has dropped a file', does('drop'), 0, 1],
    ['somebody takes a photo', choosePhoto, 0, 1],
    ['somebody types in a frame', typeInFrame, 0, 0],
    ['the system asks something', () => SystemPrompts.during(() => over.promise), 0, 0],
    ['a question is open', () => TestBed.inject(ModalService).openConfirm(), 0, 0],
    ['a message stands unread', () => TestBed.inject(ToastService).success('Stored'), 0, 0],
    ['something is being sent', () => TestBed.inject(EditedDataService).follow(over.promise), 0, 0],
    ['something is not saved', () => TestBed.inject(EditedDataService).setEditedStatus({}, true), 0, 0],
  ])('while %s', async (_, act, starts, startsOnNextScreen) => {
    const restart = start();
    // Not awaited, since some of these acts last until the promise is resolved after the test.
    void act();
    await restart.forNews();
    expect(reload).toHaveBeenCalledTimes(starts);
    // Counts the second half on its own: the first case reloads once in each.
    reload.mockReset();
    await TestBed.inject(Router).navigateByUrl('/next');
    await restart.forRequiredNews();
    expect(reload).toHaveBeenCalledTimes(startsOnNextScreen);
  });

  // Without parameters both addresses are /list, so the second navigation is no new screen and the
  // input before it still counts. The encoded slash must stay encoded, or the rest of the search
  // text would be left over as a segment.
  it('leave alone whoever looks for something in a list', async () => {
    const restart = start();
    await TestBed.inject(Router).navigateByUrl('/list;q=a?view=1');
    does('input')();
    await TestBed.inject(Router).navigateByUrl('/list;q=a%2Fb?view=2');
    await restart.forRequiredNews();
    expect(reload).not.toHaveBeenCalled();
  });

  it('leave alone whoever begins to work while the token is renewed', async () => {
    const restart = start();
    const renewed = Promise.withResolvers<void>();
    vi.spyOn(TestBed.inject(Client), 'whenRenewed').mockReturnValue(renewed.promise);
    const news = restart.forNews();
    // Falls between the call and the end of the renewal. A check made before that wait would find
    // the page unused and reload it.
    does('keydown')();
    renewed.resolve();
    await news;
    expect(reload).not.toHaveBeenCalled();
  });
});

it('lets a renewal of the token end first, whoever asks', async () => {
  const restart = start();
  const renewed = Promise.withResolvers<void>();
  vi.spyOn(TestBed.inject(Client), 'endRenewals').mockReturnValue(renewed.promise);
  const starts = [restart.forNews(), restart.atOnce(), restart.forUser()];
  // A timer lets the pending promise steps run first, so that the three calls get as far as the
  // renewal. Without it the next check could pass merely because nothing had happened yet.
  await new Promise((resolve) => setTimeout(resolve));
  expect(reload).not.toHaveBeenCalled();
  renewed.resolve();
  await Promise.all(starts);
  // The calls are not merged: each reloads for itself once the renewal has ended.
  expect(reload).toHaveBeenCalledTimes(3);
});

it('starts anew for the user, but asks first when something would get lost', async () => {
  const restart = start();
  const prepare = vi.fn();
  const editedData = TestBed.inject(EditedDataService);
  const confirm = vi.spyOn(TestBed.inject(ModalService), 'openConfirm');
  editedData.setEditedStatus({}, true);
  // The refusal comes first, as consent clears the edited state. The counts add up over both
  // rounds: still 0 after the refusal, 1 after the consent.
  for (const answer of [false, true]) {
    confirm.mockResolvedValueOnce(answer);
    expect(await restart.forUser(prepare)).toBe(answer);
    expect([prepare, reload].map(({ mock }) => mock.calls.length)).toEqual(answer ? [1, 1] : [0, 0]);
    expect(editedData.edited).toBe(!answer);
  }
  confirm.mockResolvedValueOnce(false);
  // The edits are gone by now, so it is the save under way alone that makes the question
  // necessary.
  void editedData.follow(over.promise);
  expect(await restart.forUser()).toBe(false);
});
