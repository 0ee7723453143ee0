import { CostModelFormat } from '@sdk';
import { numberText } from '@library/foundation/number-text';

const byteUnits = [
  ['TB', 1e12],
  ['GB', 1e9],
  ['MB', 1e6],
  ['KB', 1e3],
] as const;

const dollars = new Set(['AUD', 'CAD', 'HKD', 'NZD', 'SGD', 'USD']);

/** Amounts are in hundredths, whatever the currency; parts of them are cut off, and whole amounts have no decimals. */
export function costText({ amount, currency }: CostModelFormat): string {
  const digits = String(amount / 100).replace(/\.\d+$/, (decimals) => decimals.slice(0, 3).padEnd(3, '0'));
  return `${currency} ${dollars.has(currency) ? '$' : ''}${numberText(digits, { isParted: true })}`;
}

/** What stands before an amount that is typed: a dollar sign would mislead for other currencies. */
export const currencySign = (currency: string) => (dollars.has(currency) ? '$' : currency);

/** All the ways in which an amount may name its currency: EUR, €. */
export function currencyNames(currency: string): string[] {
  if (!/^[a-z]{3}$/i.test(currency)) return [currency];
  const displays = ['code', 'symbol', 'narrowSymbol'] as const;
  return displays.map((currencyDisplay) => {
    const format = new Intl.NumberFormat('en', { style: 'currency', currency, currencyDisplay });
    return format.formatToParts(0).find(({ type }) => type === 'currency')?.value ?? currency;
  });
}

export function bytesText(count: number): string {
  const [unit, scale] = byteUnits.find(([, size]) => count >= size) ?? ['byte', 1];
  const scaled = count / scale;
  return `${numberText(scaled, { decimals: Number.isInteger(scaled) ? 0 : 2 })} ${unit}`;
}
