import { Environment } from './environment';

/**
 * Reads the start page's environment block; a deployment without one serves environment.json instead. Unless `cache`
 * asks for the latest, the service worker answers with that of the last visit.
 */
export async function readEnvironment(page: Document, cache?: RequestCache): Promise<Environment> {
  try {
    // The text of a template lives in its content; the element itself has none.
    const block = page.querySelector<HTMLTemplateElement>('template#env');
    return JSON.parse(block?.content.textContent ?? '') as Environment;
  } catch {
    const answer = await fetch('environment.json', { cache });
    const environment = (await answer.json()) as Environment;
    page.title = environment.env;
    return environment;
  }
}
