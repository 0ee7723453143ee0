/*
 * Loads a view by its identifier and describes the screen for it: the loaded content becomes the
 * inputs of ViewScreen, with the definition's label as title.
 */
import { inject } from '@angular/core';
import { CompoundContent, ContentDisplayService } from '@library/content-display/content-display-service';
import { fieldRegistries } from '../fields/field-registries';
import { ContentOptions, ContentScreen } from '../node/content-screen';
import { ViewScreen } from './view-screen';

export async function openView({
  identifier = '',
  signal,
}: ContentOptions): Promise<ContentScreen<CompoundContent>> {
  // `inject` has to run before the first wait, while the injection context still holds.
  const content = await inject(ContentDisplayService).getView(identifier, { signal });
  return {
    component: ViewScreen,
    inputs: { ...content, title: content.definition.label },
    providers: fieldRegistries,
  };
}
