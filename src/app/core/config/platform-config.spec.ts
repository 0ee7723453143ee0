/*
 * Checks which source wins when the build, the tenant and the project each have a say in the
 * address, the tenant or the logos. Cases that call startCore twice play a second visit with
 * another build.
 */
import { TestBed } from '@angular/core/testing';
import { TokenStorage } from '@sdk';
import { StoredContext } from '../context/stored-context';
import { forgetVisits, startCore } from '../testing/start-core';
import { Config } from './app-config';

/**
 * Looked up at each call, since every startCore brings a new configuration.
 */
const platform = () => TestBed.inject(Config).korvane;

describe('PlatformConfig', () => {
  beforeEach(forgetVisits);

  it('puts the tenant into the address as it stands', () => {
    startCore({ korvane: { baseUrl: 'https://{{tenant}}.platform.example/{{tenant}}', tenant: undefined } });
    // Without a tenant the first placeholder becomes empty; the second is never filled.
    expect(platform().baseUrl).toBe('https://.platform.example/{{tenant}}');
    platform().tenant = 'Acme.north-1';
    // The name comes back in lower case, and dots in it stay.
    expect(platform().baseUrl).toBe('https://acme.north-1.platform.example/{{tenant}}');
  });

  it('keeps the tenant of the build, and who is signed in to it', () => {
    startCore({ korvane: { tenant: 'Acme' } });
    // Has no effect, because the build fixes the tenant.
    platform().tenant = 'other';
    TestBed.inject(TokenStorage).token = 'token';
    startCore({ korvane: { tenant: 'Acme' } });
    expect(platform().tenant).toBe('Acme');
    expect(TestBed.inject(TokenStorage).token).toBe('token');
    // A build for another tenant must not take over the token of the former one.
    startCore({ korvane: { tenant: 'next' } });
    expect(platform().tenant).toBe('next');
    expect(TestBed.inject(TokenStorage).token).toBeNull();
  });

  // Each row holds the theme, what changes in the project, and the logo expected. An undefined
  // logo overrides the one below, so the second row falls back to the build's.
  it.each([
    [{}, {}, 'project.png'],
    [{}, { logo: undefined }, 'build.png'],
    [{ disableProjectLogo: true }, {}, 'assets/svg/product-logo-dark.svg'],
  ])('with the theme %j and the project %j shows %s', (themeConfig, project, expected) => {
    startCore({ themeConfig, korvane: { projectLogoUrl: 'build.png' } });
    TestBed.inject(StoredContext).project = {
      id: '7',
      name: 'Harbour',
      logo: { url: 'project.png' },
      ...project,
    };
    expect(platform().projectLogoUrl).toBe(expected);
    expect(platform().projectId).toBe('7');
  });

  it('shows the logo of the tenant, unless the build shows its own', () => {
    startCore();
    expect(platform().productLogo).toBe('assets/svg/product-logo.svg');
    platform().tenantSettings = { name: 'Acme', logo: { url: 'acme.png' } };
    expect(platform().productLogo).toBe('acme.png');
    startCore({ themeConfig: { disableTenantLogo: true } });
    expect(platform().productLogo).toBe('assets/svg/product-logo.svg');
  });
});
