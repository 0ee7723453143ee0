import { Environment } from './environment';

/**
 * Reads the start page's environment block; a deployment without one serves environment.json instead. Unless `cache`
 * asks for the latest, the service worker answers with that of the last visit.
 */
export async function readEnvironment(page: Document, cache?: RequestCache): Promise<Environment> {
  try {
    // The text of a template lives in its content; the element itself has none.
    const block = page.querySelector<HTMLTemplateElement>('template#env');
    return parse(block?.content.textContent ?? '');
  } catch {
    const answer = await fetch('environment.json', { cache });
    if (!answer.ok) throw new Error(`readEnvironment: environment.json answers ${answer.status}`);
    const environment = parse(await answer.text());
    page.title = environment.env;
    return environment;
  }
}

function parse(text: string): Environment {
  const settings = JSON.parse(text, nameAsText) as Environment;
  return { ...settings, env: settings.env ?? 'prod' };
}

/** A name of digits alone may be written as a number. */
const nameAsText = (key: string, value: unknown) =>
  typeof value === 'number' && ['projectId', 'tenant'].includes(key) ? String(value) : value;
