/*
 * Runs the loader against a faked fetch and the comparison against small dictionaries, judging
 * both by their results and by the spied console calls.
 */
import { Dictionary, checkTranslations } from './check-translations';
import { loadTranslations } from './load-translations';

describe('translations', () => {
  it('of several repositories complete each other, the first one winning', async () => {
    const answers: Record<string, () => Response> = {
      'remote/it.json': () => Response.json({ yes: 'Sì' }),
      'broken/it.json': () => new Response('gone', { status: 503 }),
      'local/it.json': () => Response.json({ yes: 'Si', no: 'No' }),
    };
    vi.spyOn(window, 'fetch').mockImplementation(async (url) => answers[String(url)]());
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // Both 'remote' and 'local' hold 'yes', and the earlier one wins with 'Sì'; 'no' comes from
    // 'local' alone. The 503 costs one warning, not the whole load.
    expect(await loadTranslations('it', ['remote', 'broken', 'local'])).toEqual({ yes: 'Sì', no: 'No' });
    expect(warn).toHaveBeenCalledExactlyOnceWith(
      'Failed to load "it" translations from repository "broken"',
      expect.objectContaining({ code: 503 }),
    );
  });

  it('are compared with the dictionaries', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const error = vi.spyOn(console, 'error').mockReturnValue();
    const keys = (count: number, name: string) =>
      Object.fromEntries(Array.from({ length: count }, (_, index) => [`${name}${index}`, `${name}${index}`]));
    const dictionaries: Dictionary[] = [
      { identifier: 'a', dictionary: { Yes: 'yes', Empty: 'empty' } },
      { identifier: 'b', dictionary: { Yes: 'yes', ...keys(25, 'missing') } },
    ];
    // The blank text of 'empty' counts as missing, which with the 25 'missing' keys makes 26, one
    // more than is written singly.
    checkTranslations(dictionaries, { yes: 'Sì', empty: '', ...keys(25, 'old') }, 'it');
    const lines = warn.mock.calls.map(([line]) => line as string);
    expect(lines[0]).toBe('(?) yes: Duplicated between dictionaries [a, b]');
    expect(lines[1]).toBe("(-) a: Missing it translation for key 'empty'");
    expect(lines.at(-1)).toBe("(+) Deprecated it translation for key 'old24'");
    // One duplicate, 25 of the 26 missing keys and all 25 old ones; exactly 25 findings need no
    // summary.
    expect(lines).toHaveLength(1 + 25 + 25);
    expect(error.mock.calls).toEqual([['(-) Missing an additional 1 keys']]);
  });
});
