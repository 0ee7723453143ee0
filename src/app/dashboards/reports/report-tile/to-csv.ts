import type { ReportData } from '../report-models';
import { textOf } from '../chart/create-chart';

/** Spreadsheets take a text without it for one of an old code page. */
const byteOrderMark = '\uFEFF';

export function toCsv({ labels, datasets }: ReportData): string {
  const rows = [labels, ...datasets.map(({ data }) => data)];
  const lines = rows.map((row) => row.map((cell) => quote(disarm(textOf(cell)))).join(','));
  return byteOrderMark + lines.join('\n');
}

/**
 * A spreadsheet runs what looks like a formula, whoever typed it. Numbers and phone numbers may begin with a sign, too,
 * and hold no letter.
 */
const disarm = (text: string) => (/^([\t\r]*[=@]|[+\-\t\r].*\p{L})/su.test(text) ? `'${text}` : text);

const quote = (text: string) => (/[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text);
