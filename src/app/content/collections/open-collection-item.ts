/*
 * Loads one item together with its definition and describes the screen that shows them.
 */
import { inject } from '@angular/core';
import { CompoundContent, ContentDisplayService } from '@library/content-display/content-display-service';
import { fieldRegistries } from '../fields/field-registries';
import { ContentOptions, ContentScreen } from '../node/content-screen';
import { CollectionItemScreen } from './collection-item-screen';

export async function openCollectionItem({
  identifier = '',
  id = '',
  signal,
}: ContentOptions): Promise<ContentScreen<CompoundContent>> {
  // The service is injected before the first await, after which the injection context is gone.
  const content = await inject(ContentDisplayService).getCollectionItem(identifier, id, { signal });
  const { compound, definition } = content;
  // An empty or missing title gives way to the label of the definition.
  const title = String(compound['_title'] || definition.label);
  return { component: CollectionItemScreen, inputs: { ...content, title }, providers: fieldRegistries };
}
