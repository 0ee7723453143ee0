import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavigationSkipped, Router, provideRouter, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { PageHistory } from './page-history';

@Component({ template: '' })
class Screen {}

it('leaves whoever stays at the address of the screen, also after a way back that came before the answer', async () => {
  const ask = vi.fn<() => Promise<boolean>>();
  const routes = [
    { path: 'form', component: Screen, canDeactivate: [ask] },
    { path: '**', component: Screen },
  ];
  TestBed.configureTestingModule({
    providers: [provideRouter(routes, withRouterConfig({ canceledNavigationResolution: 'computed' }))],
  });
  const [router, location] = [TestBed.inject(Router), TestBed.inject(Location)];
  TestBed.inject(PageHistory);
  const harness = await RouterTestingHarness.create('/first');
  router.setUpLocationChangeListener();
  await harness.navigateByUrl('/second');
  await harness.navigateByUrl('/form');
  let returns = 0;
  router.events.subscribe((event) => (returns += Number(event instanceof NavigationSkipped)));
  const type = () => {
    location.go('/third');
    location.historyGo(0);
  };

  ask.mockReturnValue(new Promise(() => undefined));
  type();
  await expect.poll(() => ask.mock.calls.length).toBe(1);
  location.back();
  await expect.poll(() => returns).toBe(1);

  ask.mockResolvedValue(false);
  type();
  await expect.poll(() => returns).toBe(2);
  expect(location.path()).toBe('/form');
  // Too far back another screen would open, and ask once more.
  expect(ask).toHaveBeenCalledTimes(2);
});
