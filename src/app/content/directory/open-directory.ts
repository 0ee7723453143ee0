import { inject } from '@angular/core';
import { Compound, PublishedContent } from '@sdk';
import { ContentOptions, ContentScreen } from '../node/content-screen';
import { Directory } from './directory';

/** A view whose fields say what stands on the landing page. */
export async function openDirectory({
  identifier = '',
  signal,
}: ContentOptions): Promise<ContentScreen<{ compound: Compound }>> {
  const compound = await inject(PublishedContent).getView(identifier, { signal });
  return { component: Directory, inputs: { compound } };
}
