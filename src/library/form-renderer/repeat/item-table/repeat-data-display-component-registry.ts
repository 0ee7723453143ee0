import { Service } from '@angular/core';
import { KnDataDisplayPlainTableComponentRegistry } from '@library/display/components/kn-data-display-plain-table-component-registry';
import { isDataDisplayImageValue, isDataDisplayOptionsValue } from '@library/display/values/value-guards';

/** For the cells of a repeat, where a click opens the item: nothing leads elsewhere, and texts stand for pictures. */
@Service()
export class RepeatDataDisplayComponentRegistry extends KnDataDisplayPlainTableComponentRegistry {
  override preDataTransform(value: unknown): unknown {
    if (isDataDisplayImageValue(value)) return null;
    if (!isDataDisplayOptionsValue(value)) return super.preDataTransform(value);
    const names = new Map(value.options.map(({ identifier, name }) => [identifier, name]));
    return value.selected.map((identifier) => names.get(identifier) ?? identifier).join(', ');
  }
}
