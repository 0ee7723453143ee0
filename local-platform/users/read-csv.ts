/*
 * Turns CSV text into one record per row, matching columns by heading whatever their order or
 * case. The records are not validated here beyond the number of cells.
 */
import type { ClaimConfig } from '../content/shapes.ts';
import { parseCsv } from '../csv.ts';
import { refuse } from '../http.ts';

const columns = ['username', 'firstName', 'lastName', 'email', 'phone', 'password', 'roles', 'units'];

/** The users of a file whose first line names the columns. Those that no user has are types of claims. */
export function readUsers(text: string, claims: ClaimConfig[]): Record<string, unknown>[] {
  // An empty file gives an empty header and no rows, hence an empty list.
  const [header = [], ...rows] = parseCsv(text);
  const isSame = (a: string) => (b: string) => a.trim().toLowerCase() === b.toLowerCase();
  const names = header.map((name) => columns.find(isSame(name)));
  const types = header.map((name) => claims.map(({ type }) => type).find(isSame(name)) ?? name.trim());
  return rows.map((cells, index) => {
    if (cells.length > header.length) refuse(400, `Line ${index + 2} has more cells than the header`);
    const record: Record<string, unknown> = {};
    const found: { type: string; value: string }[] = [];
    for (const [column, text] of cells.entries()) {
      const name = names[column];
      // Splits at commas and drops blanks: "a, ,b" gives a and b. A cell with nothing left is
      // skipped, so its key stays absent.
      const values = text.split(',').flatMap((value) => value.trim() || []);
      if (!values.length) continue;
      // Each value becomes a claim of its own: "Sydney,Melbourne" under ClaimType1 gives two.
      if (!name) found.push(...values.map((value) => ({ type: types[column], value })));
      else record[name] = ['roles', 'units'].includes(name) ? values : text.trim();
    }
    return found.length ? { ...record, claims: found } : record;
  });
}
