import { signal } from '@angular/core';
import { isNotNull, isNumber } from '@sdk';

/** How a language writes numbers. */
export interface NumberSigns {
  point: string;
  /** Between thousands. */
  parting: string;
}

const english: NumberSigns = { point: '.', parting: ',' };
const current = signal(english);

/** The signs of the application's language, whatever the browser speaks. */
export const numberSigns = current.asReadonly();

/** From now on every number is written as in this language. */
export function writeNumbersIn(language: string): void {
  const parts = new Intl.NumberFormat(language).formatToParts(12345.6);
  const sign = (type: string) => parts.find((part) => part.type === type)?.value;
  current.set({ point: sign('decimal') ?? english.point, parting: sign('group') ?? '' });
}

export interface NumberTextOptions {
  /** Rounds to so many, and fills up with zeros; by default all that the number has. */
  decimals?: number | null;
  /** Parts thousands, as in amounts of money and counts; never in years. */
  isParted?: boolean;
}

/** Sums of fractions miss by the last of their digits, which nobody has typed. */
export const withoutNoise = (value: number): number =>
  Number.isInteger(value) ? value : Number(value.toPrecision(15));

/** The one way to write a number that people read, also one whose digits code has written already. */
export function numberText(value: number | string, { decimals, isParted }: NumberTextOptions = {}): string {
  const clean = isNumber(value) ? withoutNoise(value) : value;
  const digits = isNotNull(decimals) ? Number(value).toFixed(decimals) : String(clean);
  const { point, parting } = numberSigns();
  const [whole, fraction] = digits.split('.');
  const parted = isParted ? whole.replace(/\B(?=(\d{3})+$)/g, parting) : whole;
  return fraction === undefined ? parted : `${parted}${point}${fraction}`;
}

/** A value of any plain kind as people read it. */
export const plainText = (value: unknown): string =>
  isNumber(value) ? numberText(value) : String(value ?? '');
