/*
 * Checks when the settings of a tenant are fetched, whose settings are kept, and what remains when
 * the platform fails to answer. The tenant is part of the host name, so a faked answer can name
 * the tenant it was asked for and a mix-up shows in `tenantSettings.name`. Tests move the date
 * forward to let settings grow old, and hold answers back to make them arrive in the wrong order.
 */
import { TestBed } from '@angular/core/testing';
import { ErrorType, TenantSettings, UsersClient } from '@sdk';
import { json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { Config } from '../config/app-config';
import { ShellTK } from '../dictionaries/shell';
import { forgetVisits, startCore } from '../testing/start-core';
import { TenantSettingsService } from './tenant-settings-service';

const platform = () => TestBed.inject(Config).korvane;
const settings = () => TestBed.inject(TenantSettingsService);

describe('TenantSettingsService', () => {
  beforeEach(() => {
    forgetVisits();
    startCore({ korvane: { tenant: undefined, baseUrl: 'https://{{tenant}}.platform.example' } });
    // Only the date is faked. Real timers keep running, which `expect.poll` below depends on.
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
  });

  const later = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);

  /** Answers for each tenant in the order of `arrivals`, or at once. */
  const answer = () => watchFetch(({ url }) => json({ name: new URL(url).hostname.split('.')[0] }));

  it.each([
    ['prod', 3, 1],
    ['prod', 11, 2],
    ['dev', 3, 2],
  ])('asks again in %s after %i minutes: %i requests', async (env, minutes, count) => {
    startCore({ env, korvane: { tenant: 'acme' } });
    const { requests } = watchFetch(() => json({ name: 'Acme' }));
    // Two calls at once share a single request, so the first row counts 1 in all. After 3 minutes
    // production still uses what it has, after 11 it asks again, and dev asks again already after
    // 3.
    await Promise.all([settings().sync(), settings().sync()]);
    later(minutes);
    await settings().sync();
    expect(requests).toHaveLength(count);
  });

  it('changes the tenant only when the platform knows it', async () => {
    const { requests } = answer();
    await settings().setTenant('Acme');
    expect(platform().tenantSettings?.name).toBe('acme');
    expect(requests[0].url).toBe('https://acme.platform.example/v0/settings');
    // Both failures must leave acme in place; they differ in the message, as a lost connection
    // says nothing about whether the tenant exists.
    watchFetch(noNetwork);
    await expect(settings().setTenant('other')).rejects.toThrow(ShellTK.ErrorCheckConnectivity);
    watchFetch(() => json({}, 404));
    await expect(settings().setTenant('other')).rejects.toThrow(ShellTK.ErrorInvalidClient);
    expect(platform().tenant).toBe('acme');
    expect(platform().tenantSettings?.name).toBe('acme');
  });

  it('stays with the tenant that was chosen last, whichever answers first', async () => {
    const { promise, resolve: arrive } = Promise.withResolvers<Response>();
    watchFetch(({ url }) => (url.includes('slow') ? promise : json({ name: 'quick' })));
    const slow = settings().setTenant('slow');
    await settings().setTenant('quick');
    // The answer for slow arrives when quick is already chosen. The earlier call still resolves,
    // but must change neither the tenant nor its settings.
    arrive(json({ name: 'slow' }));
    await slow;
    expect([platform().tenant, platform().tenantSettings?.name]).toEqual(['quick', 'quick']);
  });

  it('never takes the settings of one tenant for those of another', async () => {
    const arrivals: Record<string, (answer: Response) => void> = {};
    watchFetch(
      ({ url }) => new Promise((resolve) => (arrivals[new URL(url).hostname.split('.')[0]] = resolve)),
    );
    platform().tenant = 'slow';
    const slow = settings().sync();
    platform().tenant = 'quick';
    const quick = settings().sync();
    // Both requests have to be out before they are answered; until then `arrivals` holds no
    // function to call for them.
    await expect.poll(() => Object.keys(arrivals)).toEqual(['slow', 'quick']);
    arrivals['quick'](json({ name: 'quick' } satisfies Partial<TenantSettings>));
    await quick;
    arrivals['slow'](json({ name: 'slow' }));
    await slow;
    expect(platform().tenantSettings?.name).toBe('quick');
  });

  it('asks again at once after a failure that left nothing', async () => {
    platform().tenant = 'acme';
    const offline = watchFetch(noNetwork);
    await expect(settings().sync()).rejects.toMatchObject({ type: ErrorType.Connection });
    expect(settings().failure?.message).toBe(ShellTK.ErrorCheckConnectivity);
    offline.stop();
    // With no settings to fall back on, the failure must not hold back the next try, although no
    // time has passed.
    answer();
    await settings().sync();
    expect(settings().failure).toBeNull();
  });

  it('gets an answer on a device whose clock is an hour off', async () => {
    startCore();
    later(60);
    const { requests } = watchFetch();
    await settings().sync();
    expect(platform().tenantSettings?.name).toBe('Harbour Works');
    // However many requests it took to get the settings with a wrong clock, the next call must
    // manage with exactly one.
    requests.length = 0;
    await TestBed.inject(UsersClient).resetPassword('inspector');
    expect(requests).toHaveLength(1);
  });

  it('works on with old settings when the platform does not answer', async () => {
    answer();
    await settings().setTenant('acme');
    later(11);
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const { requests } = watchFetch(noNetwork);
    await settings().sync();
    await settings().sync();
    // The second `sync` sends nothing: while old settings are there to work with, a failed update
    // isn't repeated at once.
    expect(requests).toHaveLength(1);
    expect(warn).toHaveBeenCalledWith('TenantSettingsService failed to update settings');
    expect(platform().tenantSettings?.name).toBe('acme');
  });

  it.each(['', 'evil.test/', 'a b', 'x@evil.test'])('takes "%s" for no tenant', async (name) => {
    const { requests } = answer();
    await expect(settings().setTenant(name)).rejects.toThrow(ShellTK.ErrorInvalidClient);
    platform().tenant = name;
    // A refused name leaves its place in the host blank, so no part of it can turn the address
    // towards another host.
    expect(platform().baseUrl).toBe('https://.platform.example');
    // The same name must also be refused when it comes from the store, which the session reads as
    // it is created.
    localStorage.setItem('VeldraTenant', name);
    startCore({ korvane: { tenant: undefined } });
    expect(platform().tenant).toBeNull();
    expect(requests).toEqual([]);
  });
});
