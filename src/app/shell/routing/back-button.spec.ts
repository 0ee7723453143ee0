/*
 * Goes through one visit to check what a step back does while dialogs are open. Two alerts close
 * one after the other over the same screen, a guarded dialog holds the user there, and one that
 * only asks to wait lets the screen go. The parts build on each other, because history and dialogs
 * carry over.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { BackButton } from './back-button';

@Component({ template: 'screen' })
class Screen {}

it('closes what lies on top, then the next, and then leaves the screen', async () => {
  const routes = [{ path: '**', component: Screen }];
  // With computed, the router moves through the history to restore the address after a cancelled
  // navigation; the checks for /form rely on it.
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideRouter(routes, withRouterConfig({ canceledNavigationResolution: 'computed' })),
    ],
  });
  const [router, modals, location] = [Router, ModalService, Location].map((type) =>
    TestBed.inject<unknown>(type),
  ) as [Router, ModalService, Location];
  // Router events are not replayed, so this has to listen before the first step back.
  TestBed.inject(BackButton).follow();
  const harness = await RouterTestingHarness.create('/home');
  // The harness navigates without the router's initial navigation, which would otherwise set up
  // this listener. Without it a step back would change the address and start no navigation.
  router.setUpLocationChangeListener();
  await harness.navigateByUrl('/form');
  // Takes the page from the harness, so that it comes last.
  TestBed.createComponent(ModalContainer);

  void modals.openAlert({ title: 'Lower' });
  void modals.openAlert({ title: 'Upper' });
  await expect.element(page.getByRole('dialog', { name: 'Upper' })).toBeVisible();
  // The number of dialogs still open after the step: Upper goes first and leaves 1, then Lower
  // leaves 0.
  for (const left of [1, 0]) {
    location.back();
    await expect.poll(() => modals.stack().length).toBe(left);
    await expect.poll(() => location.path()).toBe('/form');
  }
  void modals.openFit(Screen, undefined, { guard: true });
  await expect.element(page.getByRole('dialog')).toBeVisible();
  location.back();
  await expect.poll(() => location.path()).toBe('/form');
  // The guard keeps its dialog in the stack, and the step is still used up, so the screen stays
  // too.
  expect([modals.stack().length, router.url]).toEqual([1, '/form']);

  modals.closeAll();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // What only asks for patience holds nobody.
  void modals.openFit(Screen, undefined, { wait: true });
  await expect.element(page.getByRole('dialog')).toBeVisible();
  location.back();
  await expect.poll(() => router.url).toBe('/home');
});
