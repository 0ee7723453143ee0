import { inject } from '@angular/core';
import { PublishedContent } from '@sdk';
import { ContentOptions, ContentScreen } from '../../node/content-screen';
import { PdfScreen } from './pdf-screen';

/** An asset of the project. */
export async function openPdf({ id }: ContentOptions): Promise<ContentScreen<{ url?: string }>> {
  const url = id ? await inject(PublishedContent).getAssetUrl(String(id)) : undefined;
  return { component: PdfScreen, inputs: { url } };
}
