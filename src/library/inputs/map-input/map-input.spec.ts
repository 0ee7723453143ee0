/*
 * Runs the map input in a real browser, with drawn maps in place of a maps service. Each test
 * opens the component through the shared open helper, acts on it by its buttons, and then looks at
 * the picture, at the map's frame or at what was reported. Providers have to be configured before
 * openInput creates the component.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { GoogleLocationProvider } from '@library/foundation/location/google-location-provider';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { provideDrawnMaps } from '@library/foundation/location/testing/drawn-maps';
import { page } from 'vitest/browser';
import { openInput } from '../testing/open-input';
import { MapInput } from './map-input';

const press = (name: string) => page.getByRole('button', { name, exact: false }).click();
const map = () => document.querySelector<HTMLElement>('kn-google-map .frame');

async function open(inputs = {}) {
  TestBed.configureTestingModule({ providers: [provideTranslateService(), provideDrawnMaps()] });
  return openInput(MapInput, inputs);
}

it('lets the marker be set once it is unlocked', async () => {
  const { input, reported, bind } = await open({ value: { lat: 1, lng: 2 } });
  await expect.element(page.getByRole('img')).toHaveAttribute('alt', '1, 2');
  await press('action_unlock');
  await expect.poll(() => map()?.textContent).toBe('1, 2');
  await page.elementLocator(map()!).click({ position: { x: 100, y: 50 } });
  // The click at x 100, y 50 comes back as lng 10, lat 5, so the horizontal offset sets the
  // longitude and the vertical one the latitude.
  expect(reported).toEqual([{ lat: 5, lng: 10, zoom: 3 }]);
  expect(input.control.dirty).toBe(true);
  bind({ value: { lat: 7, lng: 8 } });
  await expect.poll(() => map()?.textContent).toBe('7, 8');
  await press('action_clear');
  // One entry after the click: the bound 7, 8 was shown but not reported, since a value from
  // outside is no change by the user.
  expect(reported.slice(1)).toEqual([undefined]);
  await press('action_lock');
  expect(map()).toBeNull();
});

it('is a picture while it is disabled', async () => {
  await open({ value: { lat: 1, lng: 2 }, disabled: true });
  await expect.element(page.getByRole('img')).toBeVisible();
  expect(page.getByRole('button', { name: 'action_unlock' }).elements()).toEqual([]);
});

it('says why there is no map, and shows it once the network is back', async () => {
  await open();
  const provider = TestBed.inject(LocationProvider) as GoogleLocationProvider;
  // Fails a single call; a later one reaches the real method, which lets the retry after the
  // online event succeed.
  vi.spyOn(provider, 'ready').mockRejectedValueOnce(new Error('No maps today'));
  await press('action_unlock');
  await expect.element(page.getByText('No maps today')).toBeVisible();
  window.dispatchEvent(new Event('online'));
  await expect.element(page.getByText('No maps today')).not.toBeInTheDocument();
});
