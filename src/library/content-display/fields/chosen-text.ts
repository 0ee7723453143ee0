import { isDataSeed, isNumber, isOption } from '@sdk';
import { numberText } from '@library/foundation/number-text';

/** What was chosen has a name, and numbers have the signs of the language; other values stay as they are. */
export function chosenText(value: unknown): unknown {
  if (isOption(value)) return `${value.name} (${value.identifier})`;
  if (isNumber(value)) return numberText(value);
  return isDataSeed(value) ? value._display : value;
}
