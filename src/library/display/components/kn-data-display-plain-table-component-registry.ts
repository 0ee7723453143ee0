import { Service } from '@angular/core';
import {
  isDataDisplayAttachmentValue,
  isDataDisplayHrefValue,
  isDataDisplayMapMarkerValue,
} from '../values/value-guards';
import { KnDataDisplayTableComponentRegistry } from './kn-data-display-table-component-registry';

/** For tables whose rows are links themselves: links and places show their label alone. */
@Service()
export class KnDataDisplayPlainTableComponentRegistry extends KnDataDisplayTableComponentRegistry {
  override preDataTransform(value: unknown): unknown {
    if (isDataDisplayHrefValue(value) || isDataDisplayAttachmentValue(value)) {
      return { displayAsLink: false, ...value };
    }
    return isDataDisplayMapMarkerValue(value) ? value.label : super.preDataTransform(value);
  }
}
