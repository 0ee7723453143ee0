/*
 * Describes an amount of money with its currency, and tells whether an unknown value has that
 * shape.
 */
import { isDictionary, isNumber, isStringNotEmpty } from '../guards';

export interface CostModelFormat {
  /** In hundredths of the currency unit. */
  amount: number;
  currency: string;
}

export function isCostModelFormat(value: unknown): value is CostModelFormat {
  return isDictionary(value) && isNumber(value['amount']) && isStringNotEmpty(value['currency']);
}
