/*
 * Tests `RecordAddress` with Angular's router and its history: the address of a stored record,
 * links to the same screen and ways back that are refused. `open` visits two other pages first, so
 * that there is something to go back to, and then opens the screen at `/new;crane=7`. The guard
 * `ask` refuses to leave until a test lets it agree.
 */
import { Location } from '@angular/common';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import {
  NavigationCancel,
  NavigationSkipped,
  NavigationStart,
  Router,
  provideRouter,
  withRouterConfig,
} from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { RecordAddress } from './record-address';

/**
 * Takes whatever path is not `new`, also that of a stored record.
 */
@Component({ template: '' })
class Elsewhere {}

/**
 * Provides its own `RecordAddress` and begins at once, as a screen with a new record does.
 */
@Component({ template: '', providers: [RecordAddress] })
class Screen {
  readonly address = inject(RecordAddress);

  constructor() {
    this.address.begin();
  }
}

const ask = vi.fn();

/** A new record that was opened from another page, whose links the browser follows, too. */
async function open() {
  // From `crane=7` to `crane=8` only a matrix parameter changes. `pathParamsChange` does not run
  // the guard for that, and the router keeps the component, so `left` is the one to report it.
  const routes = [
    {
      path: 'new',
      component: Screen,
      canDeactivate: [ask],
      runGuardsAndResolvers: 'pathParamsChange' as const,
    },
    { path: '**', component: Elsewhere },
  ];
  // With `computed`, the router answers a refused way back by moving in the history again, so the
  // entries keep their places.
  TestBed.configureTestingModule({
    providers: [provideRouter(routes, withRouterConfig({ canceledNavigationResolution: 'computed' }))],
  });
  ask.mockReset().mockReturnValue(false);
  const harness = await RouterTestingHarness.create('/first');
  const [router, location] = [TestBed.inject(Router), TestBed.inject(Location)];
  // Without this listener `location.back()` would change the address and the router would not hear
  // of it.
  router.setUpLocationChangeListener();
  await harness.navigateByUrl('/second');
  const { address } = await harness.navigateByUrl('/new;crane=7', Screen);
  const left = vi.fn();
  address.left.subscribe(left);
  return { address, harness, left, location, router };
}

it('asks once whoever goes back from a record that was stored, and stays there', async () => {
  const { address, location, router } = await open();
  // Changes the address alone; the screen stays, and so does its guard.
  address.replace(['/records', 7]);
  let refused = 0;
  router.events.subscribe((event) => (refused += Number(event instanceof NavigationCancel)));
  // Each round adds two cancellations, 2 and then 4, but one question. The second round shows that
  // the first has left the history in order.
  for (const times of [1, 2]) {
    location.back();
    // The way back, and the one that takes it back.
    await expect.poll(() => refused).toBe(2 * times);
    expect(ask).toHaveBeenCalledTimes(times);
    expect(location.path()).toBe('/records/7');
  }
  ask.mockReturnValue(true);
  location.back();
  await expect.poll(() => router.url).toBe('/second');
});

it('hears of the same link again, and not of the way back to the own record', async () => {
  const { address, harness, left, location, router } = await open();
  await harness.navigateByUrl('/new;crane=8');
  expect(left).toHaveBeenCalledTimes(1);
  address.keep();
  expect(location.path()).toBe('/new;crane=7');

  // As a link from another application does.
  location.go('/new;crane=8');
  // `location.go` does not tell the router anything; this step does, and the same link counts a
  // second time.
  location.historyGo(0);
  await expect.poll(() => left.mock.calls.length).toBe(2);
  address.keep();
  location.back();
  await expect.poll(() => router.url).toBe('/new;crane=7');
  // Still two: returning to the own address is not a link to follow.
  expect(left).toHaveBeenCalledTimes(2);
});

it('shows the address of the own record again when the way back has closed the question', async () => {
  const { address, harness, left, location, router } = await open();
  await harness.navigateByUrl('/new;crane=8');
  const events: unknown[] = [];
  // Plays a dialog that closes as soon as a navigation starts: the answer is to stay, and the
  // navigation is aborted while the history has already moved.
  const close = router.events.subscribe((event) => {
    events.push(event);
    if (!(event instanceof NavigationStart)) return;
    address.keep();
    router.currentNavigation()!.abort();
  });
  location.back();
  // Waits for the last event, as the address is settled only when the router has nothing more to
  // do.
  await expect.poll(() => events.at(-1)).toBeInstanceOf(NavigationSkipped);
  close.unsubscribe();
  expect(location.path()).toBe('/new;crane=7');
  expect(left).toHaveBeenCalledTimes(1);
});
