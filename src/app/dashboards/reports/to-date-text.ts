import { DATE_DATA_FORMAT, formatWallClock } from '@sdk';
import { instantToWallClock } from '@library/foundation/dates/zones';

/** The day of the device on which the moment lies. */
export const toDateText = (moment: Date): string =>
  formatWallClock(instantToWallClock(moment), DATE_DATA_FORMAT);
