import { Environment } from './environment';

/** Reads the start page's environment block; a deployment without one serves environment.json instead. */
export async function readEnvironment(page: Document): Promise<Environment> {
  try {
    // The text of a template lives in its content; the element itself has none.
    const block = page.querySelector<HTMLTemplateElement>('template#env');
    return JSON.parse(block?.content.textContent ?? '') as Environment;
  } catch {
    const answer = await fetch('environment.json');
    const environment = (await answer.json()) as Environment;
    page.title = environment.env;
    return environment;
  }
}
