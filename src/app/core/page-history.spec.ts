/*
 * Tests the history against the router itself, with a form whose guard the tests answer. Each test
 * opens three pages in a row, then types addresses or steps back, and waits for skipped
 * navigations as the sign that the browser has returned to the address that already shows. The
 * path and the number of questions then tell whether the router went back the right number of
 * pages.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavigationSkipped, Router, provideRouter, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { PageHistory } from './page-history';

@Component({ template: '' })
class Screen {}

/**
 * The guard on leaving the form: false keeps the user there, a promise that stays open leaves the
 * navigation waiting.
 */
const ask = vi.fn<() => Promise<boolean>>();

/** A form that was opened after another page. */
async function open() {
  const routes = [
    { path: 'form', component: Screen, canDeactivate: [ask] },
    { path: '**', component: Screen },
  ];
  TestBed.configureTestingModule({
    providers: [provideRouter(routes, withRouterConfig({ canceledNavigationResolution: 'computed' }))],
  });
  const [router, location] = [TestBed.inject(Router), TestBed.inject(Location)];
  // Has to exist before the first navigation, as it learns addresses and numbers from router
  // events alone.
  TestBed.inject(PageHistory);
  const harness = await RouterTestingHarness.create('/first');
  // Without this listener the router would not hear of steps back or typed addresses.
  router.setUpLocationChangeListener();
  await harness.navigateByUrl('/second');
  await harness.navigateByUrl('/form');
  let returns = 0;
  router.events.subscribe((event) => (returns += Number(event instanceof NavigationSkipped)));
  // The first call adds a page without router state; the step by 0 announces it, as a browser does
  // with a typed address.
  const type = (address: string) => {
    location.go(address);
    location.historyGo(0);
  };
  return { harness, location, type, countReturns: () => returns };
}

it('leaves whoever stays at the address of the screen, also after a way back that came before the answer', async () => {
  const { location, type, countReturns } = await open();
  ask.mockReset().mockReturnValue(new Promise(() => undefined));
  type('/third');
  await expect.poll(() => ask.mock.calls.length).toBe(1);
  location.back();
  await expect.poll(countReturns).toBe(1);

  ask.mockResolvedValue(false);
  // Counts as one page beyond the form again. Had the count run on to two, the refusal would step
  // back to /second.
  type('/third');
  await expect.poll(countReturns).toBe(2);
  expect(location.path()).toBe('/form');
  // Too far back another screen would open, and ask once more.
  expect(ask).toHaveBeenCalledTimes(2);
});

it('asks once whoever goes back to a page that a link has opened again', async () => {
  const { harness, location, type, countReturns } = await open();
  ask.mockReset().mockResolvedValue(true);
  await harness.navigateByUrl('/second');
  // The new page gets the number of the /second that shows, so the form opened next lies one above
  // it and a refusal takes one step.
  type('/second');
  await expect.poll(countReturns).toBe(1);
  await harness.navigateByUrl('/form');

  ask.mockReset().mockResolvedValue(false);
  location.back();
  await expect.poll(countReturns).toBe(2);
  expect(location.path()).toBe('/form');
  expect(ask).toHaveBeenCalledOnce();
});
