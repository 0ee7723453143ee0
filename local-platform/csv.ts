import { Answer, refuse } from './http.ts';

/** The cells of each line. Quoted cells may hold commas, line breaks and, doubled, quotes. */
export function parseCsv(text: string): string[][] {
  const content = text.replace(/^\uFEFF/, '');
  const rows: string[][] = [[]];
  let length = 0;
  for (const [whole, quoted, plain, end] of content.matchAll(cell)) {
    rows.at(-1)!.push(quoted?.replaceAll('""', '"') ?? plain);
    if (end !== ',') rows.push([]);
    length += whole.length;
  }
  if (length < content.length) refuse(400, `The quotes in line ${rows.length} do not match`);
  return rows.filter((cells) => cells.some(Boolean));
}

const cell = /(?:"((?:[^"]|"")*)"|([^",\r\n]*))(,|\r?\n|$)/gy;

/** An export, with a column for each member that occurs. */
export function toCsv(records: object[]): Answer {
  const columns = [...new Set(records.flatMap((record) => Object.keys(record)))];
  const cell = (value: unknown) => {
    const text = typeof value === 'object' ? JSON.stringify(value ?? '') : String(value ?? '');
    return `"${text.replaceAll('"', '""')}"`;
  };
  const lines = records.map((record) =>
    columns.map((column) => cell((record as Record<string, unknown>)[column])).join(),
  );
  return new Answer(200, [columns.map(cell).join(), ...lines].join('\r\n'), { 'content-type': 'text/csv' });
}
