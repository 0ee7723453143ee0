import { Component } from '@angular/core';
import { FieldHost } from '@library/form-engine/field-host/field-host';
import { CompoundRenderer } from './compound';
import { CollectionItemComponentRegistry } from './content-registries';
import { KnCollectionItemComponentRegistry, provideDisplays } from './display-registries';

/** An item of a published collection. */
@Component({
  selector: 'kn-collection-item',
  imports: [FieldHost],
  templateUrl: './compound.html',
  styleUrl: './compound.css',
  providers: [provideDisplays(CollectionItemComponentRegistry, KnCollectionItemComponentRegistry)],
})
export class CollectionItem extends CompoundRenderer {}
