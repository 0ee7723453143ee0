/*
 * Checks that NewBuild gives no answer while the service worker is still installing, and that the
 * worker's final state decides it.
 */
import { TestBed } from '@angular/core/testing';
import { startCore } from '@app/core/testing/start-core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { watchFetch } from '@sdk/testing/watch-fetch';
import { NewBuild } from './new-build';

it.each([
  ['activated', true],
  ['redundant', false],
])('waits until the browser has a new build: %s', async (outcome, isAvailable) => {
  // A real EventTarget, so the listener under test receives the event dispatched below.
  const worker = Object.assign(new EventTarget(), { state: 'installing' });
  // Without an active worker the answer would be true at once, with no waiting to observe.
  const registration = { active: {}, installing: worker, update: vi.fn() };
  const serviceWorker = { getRegistration: async () => registration };
  const window = { localStorage, sessionStorage, navigator: { serviceWorker } };
  startCore({ providers: [{ provide: WindowWrapper, useValue: window }] });
  const environment = JSON.stringify({ korvane: {}, version: '99.0.0' });
  watchFetch(async () => new Response(`<template id="env">${environment}</template>`));

  const told = vi.fn();
  const asked = TestBed.inject(NewBuild).isAvailable().then(told);
  await expect.poll(() => registration.update).toHaveBeenCalled();
  // Lets pending promises run first, so that silence really means waiting.
  await new Promise((resolve) => setTimeout(resolve));
  expect(told).not.toHaveBeenCalled();
  // Set before the event, because the listener reads the state from the worker.
  worker.state = outcome;
  worker.dispatchEvent(new Event('statechange'));
  await asked;
  expect(told).toHaveBeenCalledWith(isAvailable);
});
