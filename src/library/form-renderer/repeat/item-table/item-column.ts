import { isNotNull } from '@sdk';
import { DATA_SEED_DISPLAY } from '@library/foundation/records/data-seed-keys';
import { RuntimeField } from '@library/data/runtime-definition';
import { SourceConfig, SourceConfigMapping } from '@library/data/sources/source-config';
import { sourceConfigMappings } from '@library/display/source-config-mappings';

/** What a table shows of every item: an answer, or a value of the record that the item was made of. */
export type ItemColumn = AnswerColumn | SeedColumn;

interface AnswerColumn {
  field: RuntimeField;
  mapping?: never;
}

export interface SeedColumn {
  mapping: SourceConfigMapping;
  source: SourceConfig;
  field?: never;
}

/** As the table names it. */
export const headingOf = ({ field, mapping }: ItemColumn): string | undefined =>
  mapping ? mapping.label : field.shortLabel || field.label;

export function seedColumns(source: SourceConfig): SeedColumn[] {
  const { mappingsVisibles = [], mappingsTo } = sourceConfigMappings(source) ?? {};
  const display = mappingsTo?.[DATA_SEED_DISPLAY];
  const [first, ...others] = mappingsVisibles;
  const mappings = mappingsVisibles.includes(display!) ? mappingsVisibles : [first, display, ...others];
  return mappings.filter(isNotNull).map((mapping) => ({ mapping, source }));
}
