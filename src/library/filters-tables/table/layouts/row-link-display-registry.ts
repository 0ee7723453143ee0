import { Service } from '@angular/core';
import { isDictionary, isStringNotEmpty } from '@sdk';
import { KnDataDisplayPlainTableComponentRegistry } from '@library/display/components/kn-data-display-plain-table-component-registry';
import { isDataDisplayLozengeValue } from '@library/display/values/value-guards';

/** For what stands in the link of a row: no other link may stand in there, so each shows its label alone. */
@Service()
export class RowLinkDisplayRegistry extends KnDataDisplayPlainTableComponentRegistry {
  override preDataTransform(value: unknown): unknown {
    const isLink =
      isDictionary(value) && isStringNotEmpty(value['label']) && !isDataDisplayLozengeValue(value);
    return isLink ? value['label'] : super.preDataTransform(value);
  }
}
