/*
 * Takes the read-only component from the shared table and falls back on the general field
 * description.
 */
import { Service, Type } from '@angular/core';
import { FieldType } from '@sdk';
import { ComponentRegistryOptions } from '@library/foundation/forms/component-registry';
import { fieldComponents } from './field-components';
import { FieldDescriptionComponentRegistry } from './field-description-component-registry';

/** What shows each type of field where it can only be read. */
@Service()
export class KnFormDescriptionListRegistry extends FieldDescriptionComponentRegistry {
  override get(type: FieldType, options: ComponentRegistryOptions = {}): Type<unknown> {
    const isMapping = type === FieldType.Repeat && options.isDataSourceMappingField;
    const [, description] = fieldComponents[type] ?? [];
    // A Repeat that is a data source mapping skips its RepeatGroup and gets FieldDescription from
    // the base class, as does a type without a row.
    return (!isMapping && description) || super.get(type, options);
  }
}
