/*
 * Turns a foreign date, time or date-time pattern into one that date-fns can format, or into a
 * fallback with a warning. A combined pattern is cut at its first hour letter, and each half goes
 * through the function for its kind. Quoted text passes unchanged.
 */
import { format as formatDate } from 'date-fns';
import { DATE_DISPLAY_FORMAT, DATE_TIME_DISPLAY_FORMAT, TIME_DISPLAY_FORMAT } from './date-patterns';
import { hasLetter, mapLetters, searchLetters } from './quoted-pattern';

// Form designers write patterns in several dialects. These functions turn them into ours.

export function normalizeDateFormat(format?: string | null, fallback = DATE_DISPLAY_FORMAT): string {
  if (!format) return fallback;
  const pattern = mapLetters(format, (letters) =>
    letters.replace(/D/g, 'd').replace(/m/g, 'M').replace(/Y/g, 'y').replace(/e/g, 'E'),
  );
  // The letters are looked for in the format as written, so 'mm' alone is refused although it maps
  // to 'MM'.
  if (hasLetter(format, /[dMy]/) && canFormat(pattern)) return pattern;
  console.warn(`NormalizeDateFormat '${format}' failed, fallback to ${fallback}`);
  return fallback;
}

export function normalizeTimeFormat(format?: string | null, fallback = TIME_DISPLAY_FORMAT): string {
  if (!format) return fallback;
  // After the hour an M can only mean minutes: 'hh:MM A' becomes 'hh:mm a'.
  const pattern = mapLetters(format, (letters) => letters.replace(/M/g, 'm').replace(/A/g, 'a'));
  if (isTimePattern(pattern) && canFormat(pattern)) return pattern;
  console.warn(`normalizeTimeFormat - Invalid format '${format}' fallback to '${fallback}'!`);
  return fallback;
}

export function normalizeDateTimeFormat(
  format?: string | null,
  fallback = DATE_TIME_DISPLAY_FORMAT,
  allowDateOnly = false,
): string {
  if (!format) return fallback;
  const timeStart = searchLetters(format, /[hH]/);
  if (timeStart < 0) {
    // The date's own default applies here, not the fallback passed in.
    if (allowDateOnly) return normalizeDateFormat(format);
    console.warn(`normalizeDateTimeFormat - Invalid format '${format}' fallback to '${fallback}'!`);
    return fallback;
  }

  // A half that cannot be read falls back to its own default, so the other half survives.
  const time = normalizeTimeFormat(format.slice(timeStart));
  const date = format.slice(0, timeStart);
  // One character parts the two, unless quoted text does.
  if (date.endsWith("'")) return normalizeDateFormat(date) + time;
  // 'DD/MM/YYYY HH:mm' is cut at 11, loses the blank and gives 'dd/MM/yyyy HH:mm'. With no date
  // before the hour, the default date format is put in front.
  return `${normalizeDateFormat(date.slice(0, -1))} ${time}`;
}

/** A 12-hour clock needs the marker of the half-day, a 24-hour clock has none, and neither has a date. */
function isTimePattern(pattern: string): boolean {
  if (hasLetter(pattern, /[dDyYeE]/)) return false;
  const hasMarker = hasLetter(pattern, /a/);
  const has12Hours = hasLetter(pattern, /h/);
  const has24Hours = hasLetter(pattern, /H/);
  return (has12Hours || has24Hours) && (!has12Hours || hasMarker) && (!has24Hours || !hasMarker);
}

function canFormat(pattern: string): boolean {
  // A trial run is the check: date-fns throws on letters it does not know.
  try {
    formatDate(new Date(), pattern);
    return true;
  } catch {
    return false;
  }
}
