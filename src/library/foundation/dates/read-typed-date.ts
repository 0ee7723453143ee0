import { DataType } from '@sdk';
import { narrowText } from '../narrow-text';

/** Day first, or the year, as the machine writes it. */
const datePattern = /^(?:(\d{1,2})([/.\- ])(\d{1,2})\2(\d{4})|(\d{4})-(\d{1,2})-(\d{1,2}))$/;
const timePattern = /^(\d{1,2})[:.](\d{2})(?:[:.](\d{2}))?(?:\s*([ap])\.?m\.?)?$/i;

const pad = (digits: string, length = 2) => digits.padStart(length, '0');

/**
 * Reads what people write in other ways than the field shows, as far as it has one meaning: no leading zeros, points
 * for slashes, a time of the other clock. Gives the text as it is stored.
 */
export function readTypedDate(
  text: string,
  type: DataType.Date | DataType.Time | DataType.DateTime,
  has12Hours: boolean,
): string | undefined {
  const written = narrowText(text).trim().replace(/\s+/g, ' ');
  if (type === DataType.Date) return readDate(written);
  if (type === DataType.Time) return readTime(written, has12Hours);
  const [, day = '', hours = ''] =
    /^(.*\d{4}|\d{4}-\d+-\d+)(?:, ?| |T)(\S+(?: ?[ap]\.?m\.?)?)$/i.exec(written) ?? [];
  const [date, time] = [readDate(day), readTime(hours, has12Hours)];
  return date && time && `${date}T${time}`;
}

function readDate(text: string): string | undefined {
  const [, day, , month, year, isoYear, isoMonth, isoDay] = datePattern.exec(text) ?? [];
  const date = year
    ? `${year}-${pad(month)}-${pad(day)}`
    : isoYear && `${isoYear}-${pad(isoMonth)}-${pad(isoDay)}`;
  return date && isDay(date) ? date : undefined;
}

/** The 31st of February would become a day in March. */
function isDay(date: string): boolean {
  const day = new Date(`${date}T00:00:00Z`);
  return !Number.isNaN(+day) && day.toISOString().startsWith(date);
}

function readTime(text: string, has12Hours: boolean): string | undefined {
  const [, written, minutes, seconds = '00', half] = timePattern.exec(text) ?? [];
  const hours = Number(written);
  const isOnTwelve = hours >= 1 && hours <= 12;
  if (!written || hours > 23 || Number(minutes) > 59 || Number(seconds) > 59) return undefined;
  // On a clock of twelve hours it could be morning or evening.
  if (half ? !isOnTwelve : has12Hours && isOnTwelve) return undefined;
  const isEvening = half?.toLowerCase() === 'p';
  const ofDay = half ? (hours % 12) + (isEvening ? 12 : 0) : hours;
  return `${pad(String(ofDay))}:${minutes}:${seconds}`;
}
