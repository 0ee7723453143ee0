/*
 * Tests `KeptPlaces` with a real router and the browser's history. `Page` registers two things
 * while it is built and puts the answers into `found`, and its readers report whatever `left`
 * holds at the time. Calling `start` a second time plays a reload, as it builds all services anew.
 */
import { Location } from '@angular/common';
import { Component, DestroyRef, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { forgetVisits } from '@app/core/testing/start-core';
import { KeptPlaces } from './kept-places';

const things = ['plan', 'handbook'];
let left: Record<string, number>;
let found: unknown[];

@Component({ template: '' })
class Page {
  constructor() {
    const [places, owner] = [inject(KeptPlaces), inject(DestroyRef)];
    found = things.map((thing) =>
      places.keep(
        owner,
        () => thing,
        () => left[thing],
      ),
    );
  }
}

@Component({ template: '' })
class Other {}

async function start(): Promise<RouterTestingHarness> {
  const routes = [
    { path: 'page', component: Page },
    { path: '**', component: Other },
  ];
  // Has the router return to the right history entry when a step back is cancelled.
  const restoration = withRouterConfig({ canceledNavigationResolution: 'computed' });
  TestBed.resetTestingModule().configureTestingModule({ providers: [provideRouter(routes, restoration)] });
  const harness = await RouterTestingHarness.create('/page');
  // The harness navigates without listening to the browser, so `back` would not reach the router
  // otherwise.
  TestBed.inject(Router).setUpLocationChangeListener();
  return harness;
}

beforeEach(() => {
  forgetVisits();
  left = { plan: 44, handbook: 2 };
});

it('knows each thing on a page by itself, for the way back and for a reload', async () => {
  const harness = await start();
  expect(found).toEqual([undefined, undefined]);
  await harness.navigateByUrl('/other');
  found = [];
  TestBed.inject(Location).back();
  await expect.poll(() => found).toEqual([44, 2]);
  left = { plan: 45, handbook: 3 };
  // Makes the service write the open page to the session storage, from which the one built next
  // recalls it.
  dispatchEvent(new Event('pagehide'));
  await start();
  expect(found).toEqual([45, 3]);
});

it('notes nothing where a step back leaves the page open', async () => {
  const harness = await start();
  await harness.navigateByUrl('/other');
  await harness.navigateByUrl('/page');
  const router = TestBed.inject(Router);
  // Aborts the step back as soon as the router reports it, so the page stays open.
  const closing = router.events.subscribe(() => router.currentNavigation()?.abort());
  TestBed.inject(Location).back();
  await new Promise((resolve) => setTimeout(resolve, 50));
  closing.unsubscribe();
  expect(router.url).toBe('/page');
  // A second `Page` on the same visit would be given 44 and 2 if the aborted step had noted
  // anything.
  TestBed.createComponent(Page);
  expect(found).toEqual([undefined, undefined]);
});
