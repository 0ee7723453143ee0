import { inject } from '@angular/core';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { Compound, PublishedContent } from '@sdk';
import { ContentOptions, ContentScreen } from '../node/content-screen';
import { CollectionScreen } from './collection-screen';

export interface CollectionContent {
  definition: RuntimeDefinition;
  compounds: Compound[];
}

export async function openCollection({
  identifier = '',
}: ContentOptions): Promise<ContentScreen<CollectionContent>> {
  const [content, adapter] = [inject(PublishedContent), inject(RuntimeDefinitionAdapter)];
  const [published, compounds] = await Promise.all([
    content.getCollectionDefinition(identifier),
    content.queryCollection(identifier),
  ]);
  const definition = await adapter.transform(published);
  return {
    component: CollectionScreen,
    inputs: { definition, compounds, title: definition.label },
  };
}
