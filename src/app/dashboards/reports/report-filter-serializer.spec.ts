/*
 * Checks that a range travels as two parameters and is put together again, even from one end
 * alone.
 */
import { FilterType } from '@library/foundation/filters/filter-type';
import { KnFilterSerializer } from '@library/filters-tables/filters/kn-filter-serializer';
import { ReportFilterSerializer } from './report-filter-serializer';

const serializer = new ReportFilterSerializer(new KnFilterSerializer({} as never));
const entries = [
  { type: FilterType.DateRange, identifier: 'seen', label: 'Seen' },
  { type: FilterType.Text, identifier: 'number', label: 'Number' },
];

it('writes the ends of a range apart, and reads them back', async () => {
  const values = { seen: { from: '2027-03-01' }, number: 'R-1' };
  const texts = { seenStart: '2027-03-01', seenEnd: '', number: 'R-1' };
  // An open end is still written, as an empty text.
  expect(serializer.serializeAll(values, entries)).toEqual(texts);
  expect(await serializer.deserializeAll(texts, entries)).toEqual(values);
  // Joined as ",2027-04-01", which is read as a range that has no beginning.
  expect(await serializer.deserializeAll({ seenEnd: '2027-04-01' }, entries)).toEqual({
    seen: { to: '2027-04-01' },
  });
});
