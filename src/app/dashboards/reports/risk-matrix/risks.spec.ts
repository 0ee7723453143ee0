/*
 * Checks the making of a map on plain data, and the paged list of risks against the local
 * platform. The list tests reset the platform and sign on a role before they create the source,
 * then listen to its stream before they load, so that no page or error is missed.
 */
import { TestBed } from '@angular/core/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { resetPlatform } from '@sdk/testing/local-platform';
import type { RuntimeDefinition } from '@library/data/runtime-definition';
import { startTables } from '../../testing/start-tables';
import { ReportService } from '../report-service';
import { createMap } from './create-map';
import { RiskEntries } from './risk-entries';

it('maps the likeliest at the top, each count under its rating', () => {
  const options = (...names: string[]) => names.map((name) => ({ identifier: name, name }));
  const form = {
    fields: [
      { identifier: 'likelihoodMitigated', options: options('Rare', 'Likely') },
      { identifier: 'consequenceMitigated', options: options('Slight', 'Severe') },
    ],
  } as RuntimeDefinition;
  // Rating and count of a cell carry the same digits, row before column: the second row and first
  // column hold risk '21' and count 21. A grid that is turned or shifted against the other would
  // show as an unequal pair.
  const config = [1, 2].map((row) => [1, 2].map((column) => ({ colour: 'red', risk: `${row}${column}` })));
  const counts = [
    [11, 12],
    [21, 22],
  ];
  const { rows, columns } = createMap('Mitigated', form, config, counts)!;
  expect(columns).toEqual(['Slight', 'Severe']);
  // The options run from 'Rare' to 'Likely', so the expected rows are reversed while the columns
  // keep their order.
  expect(
    rows.map(({ name, cells }) => [name, ...cells.map(({ risk, count }) => `${risk} ${count}`)]),
  ).toEqual([
    ['Likely', '21 21', '22 22'],
    ['Rare', '11 11', '12 12'],
  ]);
});

it('lists further risks on each page', async () => {
  await resetPlatform();
  await startTables('inspector');
  const entries = new RiskEntries(TestBed.inject(ReportService), {});
  const ids: string[] = [];
  entries.stream.subscribe((page) => 'data' in page && ids.push(...page.data.map(({ id }) => id)));
  // The pages are loaded one after another. More than 40 ids prove that the third page brought
  // rows too, and the set proves that no id came twice.
  for (const offset of [0, 20, 40]) await entries.load({ offset, limit: 20 });
  expect(ids.length).toBeGreaterThan(40);
  expect(new Set(ids).size).toBe(ids.length);
});

it('tells who may not see the risks so in the words of the application', async () => {
  await resetPlatform();
  await startTables('visitor');
  const entries = new RiskEntries(TestBed.inject(ReportService), {});
  const error = vi.fn();
  entries.stream.subscribe((page) => 'error' in page && error((page.error as Error).message));
  // The refusal arrives as a page with an error on the stream; the call itself must resolve, or
  // the test would fail here.
  await entries.load({ offset: 0, limit: 20 });
  expect(error.mock.calls).toEqual([[ShellTK.ErrorRequestForbidden]]);
});
