import { Locale, setDefaultOptions } from 'date-fns';
import { enUS } from 'date-fns/locale/en-US';

/** English comes with the date functions; the others are loaded by who speaks them. */
const languages: Record<string, () => Promise<Locale>> = {
  it: () => import('date-fns/locale/it').then(({ it }) => it),
  ru: () => import('date-fns/locale/ru').then(({ ru }) => ru),
  'pt-BR': () => import('date-fns/locale/pt-BR').then(({ ptBR }) => ptBR),
};

/** From now on every date names its months and weekdays in this language. */
export async function writeDatesIn(language: string): Promise<void> {
  try {
    const locale = (await languages[language]?.()) ?? enUS;
    setDefaultOptions({ locale: withTypedHalfDays(locale) });
  } catch (error) {
    console.warn(`writeDatesIn: '${language}' can't be loaded, dates stay as they are`, error);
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
