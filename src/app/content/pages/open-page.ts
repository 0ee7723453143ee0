/*
 * Loads a page by its identifier, or by its id as a fallback, and returns the screen component
 * with its inputs and providers.
 */
import { inject } from '@angular/core';
import { ContentDisplayService, PageContent } from '@library/content-display/content-display-service';
import { ErrorType, ensureKnRequestError } from '@sdk';
import { fieldRegistries } from '../fields/field-registries';
import { ContentOptions, ContentScreen } from '../node/content-screen';
import { PageScreen } from './page-screen';

export async function openPage(options: ContentOptions): Promise<ContentScreen<PageContent>> {
  // The call to inject must stay ahead of the first await, because the injection context ends
  // there.
  const { page } = await load(inject(ContentDisplayService), options);
  return {
    component: PageScreen,
    inputs: { page, title: String(page['title'] ?? '') },
    providers: fieldRegistries,
  };
}

/** A page that was given another name can still be found by its id. */
async function load(
  content: ContentDisplayService,
  { identifier, id, signal }: ContentOptions,
): Promise<PageContent> {
  if (!identifier) return content.getPage(String(id), { signal });
  try {
    return await content.getPage(identifier, { signal });
  } catch (error) {
    // Only a page that was not found is tried by id; other failures, an abort included, reach the
    // caller.
    if (!id || ensureKnRequestError(error).type !== ErrorType.NotFound) throw error;
    console.warn('falling back to page id');
    return content.getPage(String(id), { signal });
  }
}
