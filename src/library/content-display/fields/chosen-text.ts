import { isDataSeed, isOption } from '@sdk';

/** What was chosen has a name; other values stay as they are. */
export function chosenText(value: unknown): unknown {
  if (isOption(value)) return `${value.name} (${value.identifier})`;
  return isDataSeed(value) ? value._display : value;
}
