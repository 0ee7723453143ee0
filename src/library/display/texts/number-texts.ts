import { CostModelFormat } from '@sdk';

const byteUnits = [
  ['TB', 1e12],
  ['GB', 1e9],
  ['MB', 1e6],
  ['KB', 1e3],
] as const;

const dollars = new Set(['AUD', 'CAD', 'HKD', 'NZD', 'SGD', 'USD']);

/** Amounts are in hundredths, whatever the currency. */
export function costText({ amount, currency }: CostModelFormat): string {
  return `${currency} ${dollars.has(currency) ? '$' : ''}${numberWithCommas(amount / 100)}`;
}

/** What stands before an amount that is typed: a dollar sign would mislead for other currencies. */
export const currencySign = (currency: string) => (dollars.has(currency) ? '$' : currency);

/** With two decimals, cut off and not rounded, or with none. */
export function numberWithCommas(number: number): string {
  const [whole, fraction] = String(number).split('.');
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, ',');
  return fraction ? `${grouped}.${fraction.slice(0, 2).padEnd(2, '0')}` : grouped;
}

export function bytesText(count: number): string {
  const [unit, scale] = byteUnits.find(([, size]) => count >= size) ?? ['byte', 1];
  const scaled = count / scale;
  return `${Number.isInteger(scaled) ? scaled : scaled.toFixed(2)} ${unit}`;
}
