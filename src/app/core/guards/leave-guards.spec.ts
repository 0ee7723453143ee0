/*
 * Tries the two guards that stand at the exit of a screen. The one for unsaved changes is called
 * directly, with a stubbed dialog and a save that the case itself brings to an end; the one for
 * the back button runs in a router with steps through its history.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NavigationStart, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ModalService } from '@library/kit/modal/modal.service';
import { TokenStorage } from '@sdk';
import { filter, firstValueFrom } from 'rxjs';
import { Config } from '../config/app-config';
import { EditedData } from '../edited-data/edited-data';
import { EditedDataService } from '../edited-data/edited-data-service';
import { forgetVisits, startCore } from '../testing/start-core';
import { backNavigationGuard, unsavedChangesGuard } from './leave-guards';

@Component({ template: '' })
class Form extends EditedData {}

/**
 * The guards call inject and so need an injection context. The cast lets them be called with the
 * screen alone, the only argument they read.
 */
const runGuard = (guard: (...args: never[]) => unknown, screen: unknown) =>
  TestBed.runInInjectionContext(() => (guard as (screen: unknown) => unknown)(screen));

describe('the way out of a screen', () => {
  beforeEach(() => {
    forgetVisits();
    startCore();
  });

  it.each([true, false, undefined])('asks before changes get lost: %s', async (answer) => {
    const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(answer);
    const form = TestBed.createComponent(Form).componentInstance;
    // Without changes the guard answers at once with a plain true, not a promise, and asks
    // nothing.
    expect(runGuard(unsavedChangesGuard, form)).toBe(true);
    form.edited = true;
    // A dialog closed without an answer gives undefined, which must count as staying.
    expect(await runGuard(unsavedChangesGuard, form)).toBe(answer === true);
    expect(await runGuard(unsavedChangesGuard, { edited: true })).toBe(answer === true);
    expect(ask).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['succeeds', 0],
    ['fails', 1],
    ['does not end', 1],
  ])('waits for a running save, and when it %s asks %i times', async (end, questions) => {
    // Only setTimeout is faked, so promises go on as usual and the limit on the waiting can be
    // reached at once.
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(true);
    const form = TestBed.createComponent(Form).componentInstance;
    form.edited = true;
    const save = Promise.withResolvers<void>();
    TestBed.inject(EditedDataService)
      .followSave(save.promise)
      .catch(() => undefined);
    const answer = runGuard(unsavedChangesGuard, form);
    // Gives the guard a turn in which it could ask too early.
    await Promise.resolve();
    expect(ask).not.toHaveBeenCalled();
    if (end === 'does not end') vi.runAllTimers();
    else if (end === 'fails') save.reject(new Error('No'));
    else {
      // The guard looks at the changes again after the wait, so they have to be gone before the
      // save resolves.
      form.edited = false;
      save.resolve();
    }
    expect(await answer).toBe(true);
    expect(ask).toHaveBeenCalledTimes(questions);
  });

  it.each([
    ['token', '/main'],
    [null, '/login'],
  ])('with the token %s leads the back button to %s', async (token, url) => {
    const canDeactivate = [backNavigationGuard];
    startCore({
      routes: [
        { path: 'main', component: Form, canDeactivate },
        { path: '**', component: Form },
      ],
    });
    // Tokens count for the tenant that the application knows.
    TestBed.inject(Config);
    TestBed.inject(TokenStorage).token = token;
    const harness = await RouterTestingHarness.create('/login');
    await harness.navigateByUrl('/main');
    const router = TestBed.inject(Router);
    // Without this listener the router would not notice a step back in the history.
    router.setUpLocationChangeListener();
    // Subscribed before the step back, or the start of the navigation could be missed.
    const started = firstValueFrom(router.events.pipe(filter((event) => event instanceof NavigationStart)));
    TestBed.inject(Location).back();
    await started;
    await harness.fixture.whenStable();
    expect(router.url).toBe(url);
    if (!token) return;
    // A navigation by code is no step through the history, so the guard lets it pass even with a
    // token.
    await harness.navigateByUrl('/login');
    expect(router.url).toBe('/login');

    await harness.navigateByUrl('/main');
    // As browsers do with an address that is pasted over the present one.
    TestBed.inject(Location).go('/password-change');
    // A step of zero announces the present entry again, and the router follows the new address.
    TestBed.inject(Location).historyGo(0);
    await expect.poll(() => router.url).toBe('/password-change');
  });
});
