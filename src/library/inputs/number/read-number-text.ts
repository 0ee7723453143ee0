import { narrowText } from '@library/foundation/narrow-text';

/** What decides how the text of a field is read as a number. */
export interface NumberRules {
  /** The decimal point of the application's language. */
  point: string;
  /** Application and browser speak English, which alone parts thousands by a comma. */
  isEnglish: boolean;
  /** The most decimals, by default any. */
  decimals?: number;
  isPositive?: boolean;
  /** What may stand beside the digits, as an amount that was copied brings its currency along. */
  units?: readonly string[];
  /** A coordinate has no thousands, and more decimals than anybody needs. */
  isCoordinate?: boolean;
}

/**
 * The digits and the point of a number as somebody typed it; nothing for a text that is none. Keypads often have only
 * one of point and comma, whatever the language: either is the decimal point, unless it can only part thousands.
 */
export function readNumberText(text: string, rules: NumberRules): string | undefined {
  const digits = plain(withoutUnits(narrowText(text), rules));
  const written = rules.isCoordinate ? digits : withoutThousands(digits, rules);
  const [, sign, whole = '', decimals = ''] = /^(-?)0*(\d*)(?:[.,](\d*))?$/.exec(written) ?? [];
  if (!/\d/.test(written) || sign === undefined || (sign && rules.isPositive)) return undefined;
  if (!rules.isCoordinate && hasSurplus(decimals, rules)) return undefined;
  const kept = rules.isCoordinate ? decimals.slice(0, rules.decimals) : decimals;
  return isExact(whole + kept) ? `${sign}${whole || '0'}${kept && `.${kept}`}` : undefined;
}

/** People and text programs write minus signs of their own, and some a plus. */
const plain = (text: string) =>
  text
    .trim()
    .replace(/^[−–]\s*/, '-')
    .replace(/^\+\s*(?=[\d.,])/, '');

/** A blank takes their place: 12€50 is no 1250. */
const withoutUnits = (text: string, { units = [] }: NumberRules) =>
  units.reduce((rest, unit) => rest.replace(unit, ' '), text);

function withoutThousands(text: string, { decimals = Infinity, isEnglish, point }: NumberRules): string {
  const written = text.replace(/(?<=\d)[\s'’]+(?=\d{3}(\D|$))/g, '');
  const [first, ...others] = written.match(/[.,]/g) ?? [];
  if (!first) return written;
  const canPart = others.length > 0 || (decimals <= 2 ? first !== point : isEnglish && first === ',');
  // The last of two kinds is the decimal point.
  const rest = others.length && others.at(-1) !== first ? '[.,]\\d*' : '';
  const isGrouped = canPart && new RegExp(`^-?[1-9]\\d{0,2}(\\${first}\\d{3})+${rest}$`).test(written);
  return isGrouped ? written.replaceAll(first, '') : written;
}

/** Further zeros do no harm; but three digits could have been meant as thousands. */
function hasSurplus(decimals: string, { decimals: most = Infinity }: NumberRules): boolean {
  const surplus = decimals.slice(most);
  return surplus !== '' && (decimals.length === 3 || Number(surplus) > 0);
}

/** Numbers keep 15 digits for certain; the others would change without a word. */
const isExact = (digits: string) => digits.replace(/^0+|0+$/g, '').length <= 15;
