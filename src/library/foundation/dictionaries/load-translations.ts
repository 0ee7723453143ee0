/*
 * Fetches one JSON file per repository in parallel and merges them into one record, which is
 * compared with the dictionaries if these are given. A failure becomes an empty record, so the
 * merge goes on without it.
 */
import { getError, isDictionary, takeEarlyAnswer } from '@sdk';
import { Dictionary, checkTranslations } from './check-translations';

/** Merges the texts of several repositories, the first of which wins. A repository that fails is left out. */
export async function loadTranslations(
  language: string,
  repositories: readonly string[],
  dictionaries?: readonly Dictionary[],
): Promise<Record<string, string>> {
  const found = await Promise.all(repositories.map((repository) => load(language, repository)));
  // Object.assign lets later sources overwrite earlier ones, hence the reversal.
  const translations = Object.assign({}, ...found.reverse()) as Record<string, string>;
  if (dictionaries) checkTranslations(dictionaries, translations, language);
  return translations;
}

async function load(language: string, repository: string): Promise<Record<string, string>> {
  try {
    const url = `${repository}/${language}.json`;
    const response = await (takeEarlyAnswer(url) ?? fetch(url));
    // fetch also resolves for error statuses, so these are thrown into the catch below.
    if (!response.ok) throw await getError(response);
    const texts: unknown = await response.json();
    if (!isDictionary(texts)) throw new Error('The texts are no record');
    return texts as Record<string, string>;
  } catch (error) {
    console.warn(`Failed to load "${language}" translations from repository "${repository}"`, error);
    return {};
  }
}
