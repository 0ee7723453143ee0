import { bootstrapApplication } from '@angular/platform-browser';
import { App } from './app';
import { readEnvironment, withDevelopmentOverride } from './environment-block';
import { hashAddressOf } from './hash-address';
import { provideApplication } from './providers';

export async function bootstrap(): Promise<void> {
  const environment = withDevelopmentOverride(await readEnvironment(document), location.port);

  const address = environment.useHashUrls && hashAddressOf(location);
  if (address) history.replaceState(history.state, '', address);

  try {
    await bootstrapApplication(App, { providers: [provideApplication(environment)] });
  } catch (error) {
    console.error(error);
  }
}
