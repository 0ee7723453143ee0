import { Environment } from './environment';

/**
 * Reads the start page's environment block; a deployment without one serves environment.json instead. Unless `cache`
 * asks for the latest, the service worker answers with that of the last visit.
 */
export async function readEnvironment(page: Document, cache?: RequestCache): Promise<Environment> {
  try {
    // The text of a template lives in its content; the element itself has none.
    const block = page.querySelector<HTMLTemplateElement>('template#env');
    return complete(JSON.parse(block?.content.textContent ?? ''));
  } catch {
    const answer = await fetch('environment.json', { cache });
    const environment = complete(await answer.json());
    page.title = environment.env;
    return environment;
  }
}

const complete = (settings: Environment): Environment => ({ ...settings, env: settings.env ?? 'prod' });
