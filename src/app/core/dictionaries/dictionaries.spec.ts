/*
 * Compares the translations that the local platform serves with the keys of the dictionaries, in
 * four languages, so it needs that platform running.
 */
import { connection } from '@sdk/testing/local-platform';
import { dictionaries } from './dictionaries';

async function read(language: string): Promise<Record<string, string>> {
  const answer = await fetch(`${connection.baseUrl}/translations/any/${language}.json`);
  return (await answer.json()) as Record<string, string>;
}

/**
 * Sorted, because a translation may put its placeholders in another order. A text without any
 * gives undefined, which equals the undefined of the English one.
 */
const placeholders = (text: string) => text.match(/{{\s*\w+\s*}}/g)?.sort();

describe.each(['en', 'it', 'ru', 'pt-BR'])('the texts in %s', (language) => {
  it('serve every key of the dictionaries and no other, with its placeholders', async () => {
    const [texts, english] = await Promise.all([read(language), read('en')]);
    // A set, since a key that stands in two dictionaries is served once.
    const keys = new Set(dictionaries.flatMap(({ dictionary }) => Object.values(dictionary)));
    expect(Object.keys(texts).sort()).toEqual([...keys].sort());
    for (const key of keys) {
      expect(texts[key], key).toBeTruthy();
      expect(placeholders(texts[key]), key).toEqual(placeholders(english[key]));
    }
  });
});
