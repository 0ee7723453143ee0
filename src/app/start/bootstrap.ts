import type { ApplicationRef } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { App } from '../app';
import { Environment } from '../core/environment';
import { readEnvironment } from '../core/read-environment';
import { Restart, isReloaded, startAnew } from '../core/restart/restart';
import { waitAtMost } from '../core/wait-at-most';
import { withDevelopmentOverride } from './environment-block';
import { hashAddressOf } from './hash-address';
import { keepInBrowser } from './keep-in-browser';
import { loadAhead } from './load-ahead';
import { provideApplication } from '../providers';

export async function bootstrap(): Promise<void> {
  // The service worker opens the page as it was at the last visit, and tells when the deployment has changed since.
  const news = new Promise((resolve) => {
    navigator.serviceWorker?.addEventListener('message', resolve, { once: true });
  });
  const application = await start(news).catch((error: unknown) => {
    console.error('bootstrap: the application did not start', error);
    // The deployment may have mended meanwhile what keeps it from starting.
    void news.then(() => startAnew(window));
  });
  if (!application) return;
  const restart = application.injector.get(Restart);
  void news.then(() => restart.forNews());
  // The first screen comes first, then those that most users open next, then all the others.
  await application.whenStable();
  await loadAhead('home');
  await loadAhead('form');
  await keepInBrowser(window);
}

/** Settles when the application stands, or has led elsewhere. */
async function start(news: Promise<unknown>): Promise<ApplicationRef | void> {
  const environment = withDevelopmentOverride(await readSettings(news), location.port);

  const address = environment.useHashUrls && hashAddressOf(location, document.baseURI);
  if (address) history.replaceState(history.state, '', address);

  // Few builds have an identity provider of their own.
  const signIn = environment.authProvider && (await import('./fixed-sign-in'));
  if (signIn && (await signIn.leaveForSignIn(environment, window))) return;
  return bootstrapApplication(App, { providers: [provideApplication(environment)] });
}

/** A weak network may lose those that stand beside the start page, and a slip in them may be mended. */
async function readSettings(news: Promise<unknown>): Promise<Environment> {
  try {
    return await readEnvironment(document, isReloaded() ? 'no-cache' : 'default');
  } catch (error) {
    console.error('bootstrap: the settings cannot be read', error);
    await waitAtMost(
      3000,
      news.then(() => startAnew(window)),
    );
    return readSettings(news);
  }
}
