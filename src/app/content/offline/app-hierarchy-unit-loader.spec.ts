/*
 * Checks that units kept by `keepOwn` answer `getUnit` when each request fails, and that a unit
 * which was not kept still fails. The order matters: the units must be read before the network is
 * cut.
 */
import { TestBed } from '@angular/core/testing';
import { Authentication } from '@app/core/session/auth-service';
import { watchFetch } from '@sdk/testing/watch-fetch';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { AppHierarchyUnitLoader } from './app-hierarchy-unit-loader';

it('knows the units of the user without a network, and whether others lie below them', async () => {
  await startContent(await OwnPlatform.start());
  await signInAs('inspector');
  const [own] = TestBed.inject(Authentication).userInfo!.units!;
  const loader = TestBed.inject(AppHierarchyUnitLoader);
  await loader.keepOwn();
  const { requests } = watchFetch();
  // Units read less than a day ago are not outdated, so this second call asks for nothing.
  await loader.keepOwn();
  expect(requests, 'on the same day').toEqual([]);
  const network = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  onTestFinished(() => network.mockRestore());
  expect(await loader.getUnit(own)).toMatchObject({ id: own, childCount: expect.any(Number) });
  await expect(loader.getUnit('yard')).rejects.toThrow();
});
