/*
 * Starts the application in a fixed order: the environment is read, the address is put right, a
 * fixed sign-in address may take the browser away, and only then does Angular start. What the user
 * may lose is known to the application's own services, so the check for it is handed over after
 * the start. Further parts load once the first screen is stable.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { ModalService } from '@library/kit/modal/modal.service';
import { App } from './app';
import { EditedDataService } from './core/edited-data/edited-data-service';
import { readEnvironment } from './core/read-environment';
import { withDevelopmentOverride } from './environment-block';
import { getFixedSignInUrl } from './fixed-sign-in';
import { followSettings } from './follow-settings';
import { hashAddressOf } from './hash-address';
import { keepInBrowser } from './keep-in-browser';
import { loadAhead } from './start/load-ahead';
import { provideApplication } from './providers';

export async function bootstrap(): Promise<void> {
  const startAnewUnless = followSettings(window);
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  // After a reload the browser has to ask the server whether its stored copy still holds; any
  // other visit, or one without a navigation entry, follows the usual cache rules.
  const cache = visit?.type === 'reload' ? 'no-cache' : 'default';
  const environment = withDevelopmentOverride(await readEnvironment(document, cache), location.port);

  const address = environment.useHashUrls && hashAddressOf(location, document.baseURI);
  // Done before the router starts and reads the address. Replacing adds no entry to the history
  // and keeps its state.
  if (address) history.replaceState(history.state, '', address);

  const signInUrl = await getFixedSignInUrl(environment, window);
  // The page is about to be left, so nothing is started on it.
  if (signInUrl) {
    location.assign(signInUrl);
    return;
  }

  try {
    const application = await bootstrapApplication(App, { providers: [provideApplication(environment)] });
    const editedData = application.injector.get(EditedDataService);
    const modals = application.injector.get(ModalService);
    // True while data is edited or at least one open modal has no lock; modals with a lock do not
    // count.
    startAnewUnless(() => editedData.edited || modals.stack().some(({ lock }) => !lock));
    // The first screen comes first, then those that most users open next, then all the others.
    await application.whenStable();
    // Awaited one after another, so the loads do not compete with each other.
    await loadAhead('home');
    await loadAhead('form');
    await keepInBrowser(window);
  } catch (error) {
    console.error('bootstrap: the application did not start', error);
  }
}
