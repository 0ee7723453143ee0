import { Locale, setDefaultOptions } from 'date-fns';
import { loadLate } from '../load-late';

const loadEnglish = () => import('date-fns/locale/en-US').then(({ enUS }) => enUS);

const languages: Record<string, () => Promise<Locale>> = {
  it: () => import('date-fns/locale/it').then(({ it }) => it),
  ru: () => import('date-fns/locale/ru').then(({ ru }) => ru),
  'pt-BR': () => import('date-fns/locale/pt-BR').then(({ ptBR }) => ptBR),
};

/** The date functions speak English of their own accord. */
let latest = 'en';

/** From now on every date names its months and weekdays in this language. */
export async function writeDatesIn(language: string): Promise<void> {
  if (language === latest) return;
  latest = language;
  const wear = async () => {
    const [locale, english] = await Promise.all([(languages[language] ?? loadEnglish)(), loadEnglish()]);
    if (latest === language) setDefaultOptions({ locale: withTypedHalfDays(locale, english) });
  };
  try {
    await wear();
  } catch {
    // Nobody waits for the network to come back: until then, dates stay as they are.
    void loadLate(wear, () => latest === language);
  }
}

/** AM and PM are typed and picked in every language. */
function withTypedHalfDays({ localize, match, ...locale }: Locale, english: Locale): Locale {
  return {
    ...locale,
    localize: { ...localize, dayPeriod: english.localize.dayPeriod },
    match: { ...match, dayPeriod: english.match.dayPeriod },
  };
}
