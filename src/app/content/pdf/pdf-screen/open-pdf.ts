/*
 * Resolves the address of a project's asset and pairs it with the screen that shows it.
 */
import { inject } from '@angular/core';
import { ErrorType, KnRequestError, PublishedContent } from '@sdk';
import { ContentOptions, ContentScreen } from '../../node/content-screen';
import { PdfContent } from '../pdf-viewer/pdf-viewer';
import { PdfScreen } from './pdf-screen';

/** An asset of the project. */
export async function openPdf({
  id,
  signal,
}: ContentOptions): Promise<ContentScreen<{ content: PdfContent }>> {
  if (!id) throw new KnRequestError('', ErrorType.NotFound);
  // Nothing may be awaited before `inject`, which needs the injection context of the call.
  const url = await inject(PublishedContent).getAssetUrl(String(id), { signal });
  return { component: PdfScreen, inputs: { content: { id, url } } };
}
