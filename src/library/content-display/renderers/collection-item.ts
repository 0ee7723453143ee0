/*
 * Shows one compound through the markup it shares with the other compound renderer. The base class
 * pairs each field with its value, and this class decides which values get a label. Its provider
 * puts a registry of displays within reach of the fields below.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldTemplate, FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldHost } from '@library/form-engine/field-host/field-host';
import { CompoundRenderer } from './compound';
import { CollectionItemComponentRegistry } from './content-registries';
import { KnCollectionItemComponentRegistry, provideDisplays } from './display-registries';

/** An item of a published collection. */
@Component({
  selector: 'kn-collection-item',
  imports: [FieldHost, TranslatePipe],
  templateUrl: './compound.html',
  styleUrl: './compound.css',
  providers: [provideDisplays(CollectionItemComponentRegistry, KnCollectionItemComponentRegistry)],
})
export class CollectionItem extends CompoundRenderer {
  /** A table has its own heading. */
  protected isNamed({ type, template }: RuntimeField): boolean {
    // Both conditions must hold: a LinkList with another template still gets its label.
    return !(type === FieldType.LinkList && template === FieldTemplate.Table);
  }
}
