import { Locale, setDefaultOptions } from 'date-fns';
import { enUS } from 'date-fns/locale/en-US';
import { loadLate } from '../load-late';

/** English comes with the date functions; the others are loaded by who speaks them. */
const languages: Record<string, () => Promise<Locale>> = {
  it: () => import('date-fns/locale/it').then(({ it }) => it),
  ru: () => import('date-fns/locale/ru').then(({ ru }) => ru),
  'pt-BR': () => import('date-fns/locale/pt-BR').then(({ ptBR }) => ptBR),
};

let latest: string;

/** From now on every date names its months and weekdays in this language. */
export async function writeDatesIn(language: string): Promise<void> {
  latest = language;
  const load = languages[language] ?? (async () => enUS);
  const wear = (locale: Locale) => setDefaultOptions({ locale: withTypedHalfDays(locale) });
  try {
    wear(await load());
  } catch {
    // Nobody waits for the network to come back: until then, dates stay as they are.
    void loadLate(load, () => latest === language).then((locale) => locale && wear(locale));
  }
}

/** AM and PM are typed and picked in every language. */
function withTypedHalfDays({ localize, match, ...locale }: Locale): Locale {
  return {
    ...locale,
    localize: { ...localize, dayPeriod: enUS.localize.dayPeriod },
    match: { ...match, dayPeriod: enUS.match.dayPeriod },
  };
}
