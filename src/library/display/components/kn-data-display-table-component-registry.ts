import { Service, inject } from '@angular/core';
import { isDataDisplaySignatureValue } from '../values/value-guards';
import {
  DataDisplayComponentRegistry,
  DataDisplayComponentType,
  DataDisplayTableComponentRegistry,
} from './data-display-component-registry';
import { injectDataDisplayRegistry } from './kn-data-display-component-registry';

/** Shows values as elsewhere, but smaller where they would fill a cell. */
@Service()
export class KnDataDisplayTableComponentRegistry implements DataDisplayComponentRegistry {
  private readonly registry = injectDataDisplayRegistry();

  preDataTransform(value: unknown): unknown {
    return isDataDisplaySignatureValue(value) ? { icon: 'signature' } : this.registry.preDataTransform(value);
  }

  get(value: unknown): DataDisplayComponentType | undefined {
    return this.registry.get(value);
  }
}

/** The registry that table cells bind as theirs. */
export const injectTableDisplayRegistry = (): DataDisplayComponentRegistry =>
  inject(DataDisplayTableComponentRegistry, { optional: true }) ??
  inject(KnDataDisplayTableComponentRegistry);
