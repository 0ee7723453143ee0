import { connection } from '@sdk/testing/local-platform';
import { dictionaries } from './dictionaries';

async function read(language: string): Promise<Record<string, string>> {
  const answer = await fetch(`${connection.baseUrl}/translations/any/${language}.json`);
  return (await answer.json()) as Record<string, string>;
}

const placeholders = (text: string) => text.match(/{{\s*\w+\s*}}/g)?.sort();

describe.each(['en', 'it', 'ru', 'pt-BR'])('the texts in %s', (language) => {
  it.each(dictionaries.filter(({ identifier }) => /^veldra|^ios/.test(identifier)))(
    'serve every key of $identifier',
    async ({ dictionary }) => {
      const [texts, english] = await Promise.all([read(language), read('en')]);
      for (const key of Object.values(dictionary)) {
        // The library owns the text of a key that both name.
        if (key === 'action_sign_in_with_korvane') continue;
        expect(texts[key], key).toBeTruthy();
        expect(placeholders(texts[key]), key).toEqual(placeholders(english[key]));
      }
    },
  );
});
