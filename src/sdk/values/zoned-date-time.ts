import { isDictionary, isStringNotEmpty } from '../guards';
import { isOffsetDateTime } from './date-texts';

export interface ZonedDateTime {
  /** The instant, written in UTC with the offset "+00:00". */
  value: string;
  /** The IANA name of the zone in which the value is shown. */
  tz: string;
}

export function isZonedDateTime(value: unknown): value is ZonedDateTime {
  return isDictionary(value) && isOffsetDateTime(value['value']) && isStringNotEmpty(value['tz']);
}
