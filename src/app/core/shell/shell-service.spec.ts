/*
 * Tests the counters, the window title, the drawers and the busy flag, each on a newly configured
 * core. The busy test goes through SDK requests whose answers it holds back, so that it controls
 * which one ends first.
 */
import { TestBed } from '@angular/core/testing';
import { MeClient } from '@sdk';
import { json, watchFetch } from '@sdk/testing/watch-fetch';
import { startCore } from '../testing/start-core';
import { ShellService } from './shell-service';
import { TitleConfig } from './title-config';

const shell = () => TestBed.inject(ShellService);

describe('ShellService', () => {
  beforeEach(() => startCore());

  it('counts what waits, never below nothing', () => {
    shell().notify('OfflineQ', 3);
    // Three minus one leaves 2, and the untouched counter stays at 0 instead of falling to -1. The
    // single `notify` further down then brings the sum to 3.
    shell().done('OfflineQ');
    shell().done('OfflineContent');
    expect([shell().getNotificationCount(), shell().getNotificationCount('OfflineContent')]).toEqual([2, 0]);
    shell().reset('OfflineContent');
    shell().notify('OfflineContent');
    expect(shell().getNotificationCount()).toBe(3);
  });

  it.each([
    ['prod', 'Stored Forms', 'Stored Forms'],
    ['dev', 'Stored Forms', 'DEV: Stored Forms'],
    ['dev', '', 'DEV: Harbour'],
  ])('in %s titles the window of the screen "%s" with "%s"', (env, title, expected) => {
    startCore({ env });
    shell().setTitle(title);
    TestBed.inject(TitleConfig).appTitle = 'Harbour';
    // An effect writes the title, so it has to be flushed before the document is read.
    TestBed.tick();
    expect(document.title).toBe(expected);
  });

  it('moves the drawers of the frame that has registered', () => {
    // No frame has registered yet, so these two calls must pass without effect or error.
    shell().toggleMenuDrawer();
    shell().openRightDrawer();
    const menuDrawer = { open: false };
    shell().register({ menuDrawer });
    const opened = vi.fn();
    shell().menuOpened.subscribe(opened);
    shell().toggleMenuDrawer();
    expect(menuDrawer.open).toBe(true);
    shell().toggleMenuDrawer();
    shell().closeLeftDrawer();
    expect(menuDrawer.open).toBe(false);
    expect(opened).toHaveBeenCalledTimes(1);
  });

  it('is busy until the last of several requests has ended', async () => {
    const answers: (() => void)[] = [];
    watchFetch(() => new Promise((resolve) => answers.push(() => resolve(json({ id: '1' })))));
    const events: boolean[] = [];
    shell().busyEvents.subscribe((busy) => events.push(busy));
    const me = TestBed.inject(MeClient);
    const requests = [me.get('token'), me.get('token')];
    // Both requests must be under way before the first is answered, or they would not overlap and
    // the flag could fall in between.
    await expect.poll(() => answers).toHaveLength(2);
    answers[0]();
    await Promise.race(requests);
    expect(events).toEqual([true]);
    answers[1]();
    await Promise.all(requests);
    expect(events).toEqual([true, false]);
  });
});
