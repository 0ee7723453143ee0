/*
 * Checks that the late tokens resolve once their providers have loaded, and that a second tenant
 * leads to a restart. The second case sends the real guard through the router, with only the
 * restart replaced.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ContentKinds } from '../content/node/content-kinds';
import { PlatformConfig } from '../core/config/platform-config';
import { Restart } from '../core/restart/restart';
import { forgetVisits, startCore } from '../core/testing/start-core';
import { LateProviders, lateProvidersGuard, provideLate } from './late-providers';
import { lateTokens } from './late-tokens';

@Component({ template: '' })
class Screen {}

describe('late providers', () => {
  it('give everything that signed-in screens ask for by token', async () => {
    const kinds = { provide: ContentKinds, useValue: {} };
    startCore({ providers: [kinds, provideLate(...Object.values(lateTokens))] });
    // Has to come first: LateProviders.get throws until load has made the injector.
    await TestBed.inject(LateProviders).load();
    for (const token of Object.values(lateTokens)) expect(TestBed.inject<unknown>(token)).toBeTruthy();
  });

  it('serve one tenant: whoever goes on with another gets a new page, where the address leads', async () => {
    forgetVisits();
    const routes = [
      { path: 'login', component: Screen },
      { path: '**', component: Screen, canActivate: [lateProvidersGuard] },
    ];
    startCore({ korvane: { tenant: '' }, routes });
    const [platform, router] = [TestBed.inject(PlatformConfig), TestBed.inject(Router)];
    // Runs the preparation, which renames the address, and answers true as if a new page were on
    // its way. The guard then never settles.
    const restart = vi.spyOn(TestBed.inject(Restart), 'forUser').mockImplementation(async (prepare) => {
      prepare?.();
      return true;
    });
    for (const tenant of ['north', 'north', 'south']) {
      // Looked at before each round, so it proves that going from north to north restarts nothing.
      expect(restart).not.toHaveBeenCalled();
      await router.navigateByUrl('/login');
      platform.tenant = tenant;
      // Not awaited, since for south this navigation never ends.
      void router.navigateByUrl('/n/5;text=a');
      await expect.poll(() => TestBed.inject(Location).path()).toBe('/n/5;text=a');
    }
    // The address already reads /n/5;text=a, but the router still stands at /login, where the
    // third round left it waiting.
    expect([router.url, restart.mock.calls.length]).toEqual(['/login', 1]);
  });
});
