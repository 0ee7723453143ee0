import { DataSourceType, isStringTrimmedNotEmpty } from '@sdk';
import { DATA_SEED_DISPLAY } from '@library/foundation/records/data-seed-keys';
import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '@library/form-engine/scope/scope';

/** What an item is called: by the record that it was made of, else by its place in the list. */
export function itemTitle({ sourceConfig, itemLabel }: RuntimeField, item: Scope, index: number): string {
  const numbered = [itemLabel, `${index + 1}`].filter(isStringTrimmedNotEmpty).join(' ');
  if (!sourceConfig || !('mappingsTo' in sourceConfig)) return numbered;
  const { type, mappingsTo } = sourceConfig;
  const display = mappingsTo[DATA_SEED_DISPLAY];
  const { firstName, lastName } = mappingsTo;
  const isPerson = type === DataSourceType.Users && firstName && lastName;
  const name = isPerson ? `${item[firstName.from] ?? ''} ${item[lastName.from] ?? ''}` : undefined;
  const title = (display && item[display.from]) ?? name ?? item[DATA_SEED_DISPLAY];
  return title == null ? numbered : `${title}`;
}
