/*
 * Opens each exhibit in the real application, at the size of a phone and of a desk, and expects
 * axe to find no serious or critical fault. Some exhibits are then checked again under a light
 * theme.
 */
import { ApplicationInitStatus } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { connection } from '@sdk/testing/local-platform';
import axe from 'axe-core';
import { page } from 'vitest/browser';
import { App } from '../app';
import { Environment } from '../core/environment';
import { provideApplication } from '../providers';
import { exhibits } from './exhibits';

const rules = {
  // Fields carry a word that no browser knows, to keep its suggestions away.
  'autocomplete-valid': { enabled: false },
};

/** No text can be read in these colours themselves. */
const lightTheme = {
  brandAccent: '#e8eef0',
  primaryAction: '#ffc400',
  primaryActionHover: '#ffd54a',
  primaryActionPressed: '#e0ac00',
};

/** Where they are seen most. */
const themed: unknown[] = ['buttons', 'display', 'messages', 'navigation', 'tabs'];

/** Colours count once everything has faded in. */
async function endOfMovement(): Promise<void> {
  // Endless animations are left out, as their `finished` promise would never settle.
  const movements = document
    .getAnimations()
    .filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
  // A cancelled animation rejects its promise, which must not fail the test.
  await Promise.allSettled(movements.map(({ finished }) => finished));
}

/** What keeps somebody from using the page as it stands. */
async function faultsOf(element: Element): Promise<string[]> {
  const { violations } = await axe.run(element, { rules });
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, any }) => `${id}: ${html} ${any[0]?.message}`));
}

describe.each([
  ['phone', 390, 844],
  ['desk', 1280, 900],
])('on a %s everybody can use', (_, width, height) => {
  it.each(exhibits.map(({ path }) => path))('%s', async (path) => {
    await page.viewport(width, height);
    const { baseUrl, appId, appSecret } = connection;
    const korvane = { appId, appSecret, baseUrl, translationsUrl: `${baseUrl}/translations` };
    TestBed.configureTestingModule({
      providers: [provideApplication({ env: 'prod', version: '1.0.0', korvane } as Environment)],
    });
    // The application's initialisers have to be done before the first component is created.
    await TestBed.inject(ApplicationInitStatus).donePromise;
    const fixture = TestBed.createComponent(App);
    await TestBed.inject(Router).navigateByUrl(`/kit/${path}`);
    await fixture.whenStable();
    await endOfMovement();
    expect(await faultsOf(fixture.nativeElement)).toEqual([]);
    if (!themed.includes(path)) return;
    const provider = TestBed.inject(ThemeProvider);
    // Registered before the theme is set, so the reset also happens when the second check fails.
    onTestFinished(() => void (provider.theme = {}));
    provider.theme = lightTheme;
    await endOfMovement();
    expect(await faultsOf(fixture.nativeElement)).toEqual([]);
  });
});
