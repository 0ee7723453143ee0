/*
 * Checks both ways in which `open` reaches a provider: a plain page leaves through `location`,
 * while with a Cordova browser the application stays and the router receives the answer.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { startCore } from '@app/core/testing/start-core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ProviderSignIn } from './provider-sign-in';

const provider = 'https://identity.example/authorize';
const returnUri = 'https://app.example/login/sso';

/**
 * The given parts are spread last and decide which way is taken.
 */
function start(window: object): ProviderSignIn {
  startCore({
    routes: [{ path: '**', children: [] }],
    providers: [{ provide: WindowWrapper, useValue: { localStorage, sessionStorage, navigator, ...window } }],
  });
  return TestBed.inject(ProviderSignIn);
}

it('leaves the page for the identity provider', () => {
  const assign = vi.fn();
  start({ location: { assign } }).open(provider, returnUri, '/login/sso');
  expect(assign).toHaveBeenCalledWith(provider);
});

it('stays in the native application, and takes only the answer out of the browser above it', async () => {
  let onLoad!: (event: { url: string }) => void;
  const browser = {
    // Keeps the listener, so that the test can report addresses as the browser would.
    addEventListener: (event: string, listener: typeof onLoad) =>
      event === 'loadstart' && (onLoad = listener),
    close: vi.fn(),
  };
  start({ cordova: { InAppBrowser: { open: () => browser } } }).open(provider, returnUri, '/login/sso');
  const router = TestBed.inject(Router);
  // The return address occurs here only inside the query, which must not count as the answer.
  onLoad({ url: 'https://identity.example/password?next=https://app.example/login/sso' });
  expect(router.currentNavigation()).toBeNull();
  onLoad({ url: `${returnUri}?code=a%2Bb&state=c%252Fd` });
  // The escapes arrive unchanged: "%2B" becomes no plus sign, and "%252F" is not decoded to "%2F".
  await expect.poll(() => router.url).toBe('/login/sso?code=a%2Bb&state=c%252Fd');
  expect(browser.close).toHaveBeenCalledOnce();
});
