import { DataType, ZonedDateTime, isDictionary, isStringTrimmedNotEmpty } from '@sdk';
import type { DataDisplayService } from '@library/data/display/data-display-service';

/** What cannot be read as a time still filters the list, so it shows as it stands. Nothing for no time at all. */
export function tempoText(
  display: DataDisplayService,
  value: string | ZonedDateTime | null | undefined,
  type?: DataType,
): string | undefined {
  const time = isDictionary(value) ? value.value : value;
  return isStringTrimmedNotEmpty(time) ? display.displayAsString(value, { type }) || time : undefined;
}
