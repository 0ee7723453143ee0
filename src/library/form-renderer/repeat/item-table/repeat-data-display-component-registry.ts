import { Provider, Service, inject } from '@angular/core';
import { DataDisplayComponentRegistry } from '@library/display/components/data-display-component-registry';
import { KnDataDisplayPlainTableComponentRegistry } from '@library/display/components/kn-data-display-plain-table-component-registry';
import {
  isDataDisplayImageValue,
  isDataDisplayOptionsValue,
  isDataDisplaySignatureValue,
} from '@library/display/values/value-guards';
import { FormSettings } from '@library/form-engine/form/form-settings';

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

/** On paper nobody can open an item, and registers are printed for what was signed in them. */
@Service()
export class PrintedItemDisplayRegistry extends RepeatDataDisplayComponentRegistry {
  override preDataTransform(value: unknown): unknown {
    return isDataDisplaySignatureValue(value) ? value : super.preDataTransform(value);
  }
}

export const itemDisplayProvider: Provider = {
  provide: DataDisplayComponentRegistry,
  useFactory: () =>
    inject(inject(FormSettings).print ? PrintedItemDisplayRegistry : RepeatDataDisplayComponentRegistry),
};
