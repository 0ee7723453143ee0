/*
 * Checks the tenant selector through its form: what it rejects by itself, what it passes on, and
 * how it explains a failed request. The cases in the group start without a tenant and with a
 * project in the address. The last case needs another start and so stands outside the group.
 */
import { TestBed } from '@angular/core/testing';
import { Config } from '@app/core/config/app-config';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { page, userEvent } from 'vitest/browser';
import { open, startSignIn, url } from '../testing/open-sign-in';

const field = page.getByLabelText(CommonTK.CompanyLabel);

describe('kv-tenant-selector', () => {
  beforeEach(async () => {
    startSignIn({ korvane: { tenant: undefined } });
    await open('/login/tenant;projectId=7');
  });

  // A blank is outside the permitted characters as well, yet the row for it expects the message
  // about spaces.
  it.each([
    ['', SharedTermsTK.ValidatorValueRequired],
    ['acme works', SharedTermsTK.ValidatorInvalidSpaces],
    ['acme_works', SharedTermsTK.ValidatorInvalidCharacters],
    ['evil.test/', SharedTermsTK.ValidatorInvalidCharacters],
  ])('asks no platform about "%s"', async (name, message) => {
    const { requests } = watchFetch();
    await userEvent.fill(field, name);
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByText(message)).toBeVisible();
    // Validation has to stop the form before a request leaves.
    expect(requests).toEqual([]);
  });

  it('takes a name in capitals with a blank after it, and keeps the project', async () => {
    await userEvent.fill(field, 'Acme-Works.North ');
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => url()).toBe('/login;projectId=7');
    // The blank is cut off by the form, and the name ends up in small letters in the
    // configuration.
    expect(TestBed.inject(Config).korvane.tenant).toBe('acme-works.north');
  });

  // The second and third rows fail in the same way and differ only in `navigator.onLine`: online,
  // the name may be wrong; offline, the network is to blame.
  it.each([
    ['the tenant is not known', true, () => json({}, 404), ShellTK.ErrorInvalidClient],
    ['its name or the network is wrong', true, noNetwork, VeldraTK.CompanyOutOfReachMessage],
    ['there is no network', false, noNetwork, ShellTK.ErrorCheckConnectivity],
  ])('says so when %s', async (_, isOnline, answer, message) => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
    watchFetch(answer);
    await userEvent.fill(field, 'nobody');
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByRole('alert')).toHaveTextContent(message);
    // The name stays in the field, so that it can be corrected.
    await expect.element(field).toHaveValue('nobody');
  });
});

it('leaves a build with a tenant of its own alone', async () => {
  startSignIn();
  await open('/login/tenant');
  await expect.poll(() => url()).toBe('/login');
});
