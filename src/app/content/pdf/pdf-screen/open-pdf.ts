import { inject } from '@angular/core';
import { PublishedContent } from '@sdk';
import { ContentOptions, ContentScreen } from '../../node/content-screen';
import { PdfContent } from '../pdf-viewer/pdf-viewer';
import { PdfScreen } from './pdf-screen';

/** An asset of the project. */
export async function openPdf({
  id,
  signal,
}: ContentOptions): Promise<ContentScreen<{ content?: PdfContent }>> {
  const url = id ? await inject(PublishedContent).getAssetUrl(String(id), { signal }) : undefined;
  return { component: PdfScreen, inputs: { content: url ? { id, url } : undefined } };
}
