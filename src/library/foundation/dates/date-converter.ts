/*
 * Rewrites the text of a date or time from one pattern to another by way of a Date that holds
 * wall-clock time. The constructor settles the model, display and input patterns for a type, and
 * the named methods pass a pair of them to convertValue. A text that cannot be read gives
 * undefined.
 */
import { utc } from '@date-fns/utc';
import { DataType, FieldType, formatWallClock, parseWallClock } from '@sdk';
import { isValid, parse } from 'date-fns';
import { DateFunctions } from './date-functions';
import { DATE_DISPLAY_FORMAT } from './date-patterns';
import { namesOffset } from './quoted-pattern';
import { instantToWallClock, wallClockToInstant } from './zones';

/** Converts the texts of one date or time between how it is stored, shown and typed. */
export class DateConverter {
  readonly modelFormat: string;
  readonly displayFormat: string;
  readonly inputFormat: string;
  /** What an empty input shows. */
  readonly placeholderFormat: string;

  constructor(type: DataType | FieldType, format?: string | null, displayFallback?: string) {
    this.modelFormat = DateFunctions.modelFormatByType(type) ?? '';
    this.displayFormat = DateFunctions.displayFormatByType(type, format, displayFallback) ?? '';
    this.inputFormat = DateFunctions.inputFormatByType(type, format) ?? '';
    // Only the date part is raised: "dd/MM/yyyy HH:mm" becomes "DD/MM/YYYY HH:mm".
    this.placeholderFormat = this.inputFormat.replace(DATE_DISPLAY_FORMAT, DATE_DISPLAY_FORMAT.toUpperCase());
  }

  fromModelToDisplay(text: string): string | undefined {
    return this.convertValue(text, this.modelFormat, this.displayFormat);
  }

  fromModelToInput(text: string): string | undefined {
    return this.convertValue(text, this.modelFormat, this.inputFormat);
  }

  fromInputToModel(text: string): string | undefined {
    return this.convertValue(text, this.inputFormat, this.modelFormat);
  }

  fromDisplayToModel(text: string): string | undefined {
    return this.convertValue(text, this.displayFormat, this.modelFormat);
  }

  fromDisplayToInput(text: string): string | undefined {
    return this.convertValue(text, this.displayFormat, this.inputFormat);
  }

  normalizeModelValue(text: string): string | undefined {
    // Reading and writing in the same pattern drops what it has no place for, such as the
    // milliseconds of a stored date and time.
    return this.convertValue(text, this.modelFormat, this.modelFormat);
  }

  /** Also takes a text in one of the data patterns; gives nothing for any other. */
  convertValue(text: string, from: string, to?: string): string | undefined {
    // A date converter asked to read "2024-03-01" as dd/MM/yyyy fails on that pattern, and
    // getFormat then recognises the stored one.
    const pattern = DateFunctions.isValidFormat(text, from) ? from : DateFunctions.getFormat(text);
    const date = pattern && read(text, pattern);
    if (!date || !isValid(date)) return undefined;
    if (!to) return '';
    // An offset belongs to an instant, so the wall-clock time is turned back into one before it is
    // written.
    return namesOffset(to) ? formatWallClock(wallClockToInstant(date), to) : formatWallClock(date, to);
  }
}

/** As wall-clock time; what the text leaves out is taken from today. */
function read(text: string, pattern: string): Date {
  if (namesOffset(pattern)) return instantToWallClock(parseWallClock(text, pattern));
  // Parsing in UTC keeps hours that the device's clocks skip, such as 02:30 on 31 March 2024 in
  // Rome. The reference is the device's own today, so a bare time gets the local date.
  return parse(text, pattern, instantToWallClock(new Date()), { in: utc });
}
