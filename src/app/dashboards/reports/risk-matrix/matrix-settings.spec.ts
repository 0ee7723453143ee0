/*
 * Checks how tags become settings, and which filters, in which order, follow from these.
 */
import { readSettings } from './matrix-settings';
import { createRiskFilters } from './risk-filters';

const filtersOf = (...tags: string[]) => createRiskFilters(readSettings(tags)).map(({ label }) => label);
const common = ['Risk Types', 'Risk Sources', 'Risk Number', 'Date Identified', 'Risk Owner'];
const ratings = ['Unmitigated Risk Rating', 'Mitigated Risk Rating'];

it('follows the tags of the node', () => {
  // A tag with nothing after its colon counts as absent, so the default form applies.
  expect(readSettings(['risk-management-matrix', 'RiskLevel:Group', 'MatrixForm:'])).toMatchObject({
    form: 'hs-rm',
    bucket: 'risk-management',
    level: 'Group',
  });
  // Of two tags with the same name the first wins.
  expect(readSettings(['MatrixForm:ra-2', 'MatrixForm:ra-3', 'MatrixBucket:'])).toMatchObject({
    form: 'ra-2',
    bucket: 'risk-assessment',
    level: undefined,
  });
  expect(filtersOf()).toEqual(['Locations', 'Risk Levels', 'Risk Categories', ...common, ...ratings]);
  // The hierarchy replaces the locations; the fixed level and the management tag each drop one
  // filter.
  expect(filtersOf('risk-management-matrix', 'RiskLevel:Group', 'risk-matrix-hierarchy')).toEqual([
    'Hierarchy',
    ...common,
    ...ratings,
  ]);
});
