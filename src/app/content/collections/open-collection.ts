/*
 * Prepares the collection screen from its definition and, if the list will be visible, from a
 * query for the items that is already under way. The screen is returned without waiting for the
 * items: their promise is passed on as an input.
 */
import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { Compound, PublishedContent } from '@sdk';
import { ContentOptions, ContentScreen } from '../node/content-screen';
import { CollectionScreen } from './collection-screen';

export interface CollectionContent {
  definition: RuntimeDefinition;
  ahead?: Promise<Compound[]>;
}

export async function openCollection({
  identifier = '',
  signal,
}: ContentOptions): Promise<ContentScreen<CollectionContent>> {
  // Both are injected before the first await, while the injection context still holds.
  const [content, adapter] = [inject(PublishedContent), inject(RuntimeDefinitionAdapter)];
  // A child route means that an item will cover the list.
  const isCovered = !!inject(ActivatedRoute).snapshot.firstChild;
  // Started before the definition is fetched, so the two requests overlap. The catch below only
  // marks a rejection as handled; the promise itself still rejects for the screen.
  const ahead = isCovered ? undefined : content.queryCollection(identifier, undefined, { signal });
  // The screen tells of a failure.
  ahead?.catch(() => undefined);
  const definition = await adapter.transform(await content.getCollectionDefinition(identifier, { signal }));
  return { component: CollectionScreen, inputs: { definition, ahead, title: definition.label } };
}
