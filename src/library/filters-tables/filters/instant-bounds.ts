import { endOfDay, endOfMinute } from 'date-fns';
import { isDate, parseISOWallClock } from '@sdk';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { wallClockToInstant } from '@library/foundation/dates/zones';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';
import type { FilterEntry } from './filter-entry';

const { CompletedAt, CreatedAt, LastModifiedAt, OpenedAt, StoredAt } = FormDataMetadataField;
const submissionTimes: readonly string[] = [CompletedAt, CreatedAt, LastModifiedAt, OpenedAt, StoredAt];

export function holdsInstants({ identifier, queryIdentifier, holdsInstants }: FilterEntry): boolean {
  return holdsInstants ?? submissionTimes.includes(queryIdentifier ?? identifier);
}

/** The instant at which the day or minute begins that the text names on the device's clock. */
export function firstInstant(text: string): string {
  return toInstant(text, (start) => start);
}

/** Its last instant. */
export function lastInstant(text: string): string {
  return toInstant(text, isDate(text) ? endOfDay : endOfMinute);
}

/** Whoever asks for records up to a minute means also those that came within it. A date has none. */
export function throughMinute(text: string): string {
  const nines = (fraction = '') => fraction.replace(/\d/g, '9');
  return text.replace(
    /(:\d\d)(?::\d\d(\.\d+)?)?/,
    (_, minute: string, fraction?: string) => `${minute}:59${nines(fraction)}`,
  );
}

function toInstant(text: string, amend: (wallClock: Date) => Date): string {
  const instant = wallClockToInstant(amend(parseISOWallClock(text)));
  return isNaN(+instant) ? text : DateFunctions.getUTCTimestamp(instant);
}
