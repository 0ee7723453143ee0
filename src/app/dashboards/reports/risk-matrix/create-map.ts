/*
 * Joins the risk form with two grids, the configured cells and the counted risks, into one map to
 * draw.
 */
import type { RuntimeDefinition } from '@library/data/runtime-definition';
import { findField } from './risk-filters';
import type { RiskCell, RiskMap } from './risk-models';

const colours: Readonly<Record<string, string>> = {
  blue: '#03a9f4',
  green: '#8bc34a',
  yellow: '#ffeb3b',
  orange: '#ff9800',
  red: '#f44336',
};

/** Nothing where the form lacks one of the axes. Without ratings it has the size that it will have. */
export function createMap(
  kind: 'Unmitigated' | 'Mitigated',
  form: RuntimeDefinition | undefined,
  config?: readonly RiskCell[][],
  occurrences: readonly number[][] = [],
): RiskMap | undefined {
  // The field names are put together from axis and kind, such as `consequenceUnmitigated`.
  const [consequence, likelihood] = ['consequence', 'likelihood'].map((axis) => findField(form, axis + kind));
  if (!consequence || !likelihood) return undefined;
  const blank = () => (consequence.options ?? []).map((): RiskCell => ({ colour: '' }));
  // Without a config, 5 likelihoods and 4 consequences give 5 blank rows of 4 cells. Names and
  // counts are found by the row's index in the form's order, so the rows may be reversed only
  // after this step.
  const rows = (config ?? (likelihood.options ?? []).map(blank)).map((cells, row) => ({
    name: likelihood.options?.[row]?.name ?? '',
    cells: cells.map(({ colour, risk }, column) => ({
      colour: colours[colour] ?? colour,
      risk: String(risk ?? ''),
      count: occurrences[row]?.[column] ?? 0,
    })),
  }));
  return {
    title: kind,
    consequence: consequence.label ?? '',
    likelihood: likelihood.label ?? '',
    columns: consequence.options?.map(({ name }) => name) ?? [],
    // The form names the least likely first.
    rows: rows.reverse(),
  };
}
