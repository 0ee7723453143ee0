import { PageLife } from '@library/foundation/device/page-life';
import { checkResponse, createForeignAnswerError, isKnError, judgeFailure } from '@sdk';
import {
  AnnotationMode,
  PDFDataRangeTransport,
  PDFDocumentProxy,
  PDFWorker,
  getDocument,
} from 'pdfjs-dist/legacy/build/pdf.mjs';
import { EventBus, LinkTarget, PDFLinkService, PDFViewer } from 'pdfjs-dist/legacy/web/pdf_viewer.mjs';
import { firstValueFrom, merge, timer } from 'rxjs';

/** What a phone has room for. The part of a page that is looked at is drawn sharp on top of it. */
const maxCanvasPixels = 5_242_880;

const noTextLayer = 0;

/** The pages bring texts for buttons that we don't show. */
const noTexts = { pause: () => undefined, resume: () => undefined, translate: () => Promise.resolve() };

/** Before a part is asked for again, when no event tells of the network, in milliseconds. */
const pause = 10_000;

/** The container scrolls, and holds the element that the pages go into. */
export function createViewer(container: HTMLDivElement, abortSignal: AbortSignal): PDFViewer {
  const eventBus = new EventBus();
  const linkService = new PDFLinkService({ eventBus, externalLinkTarget: LinkTarget.BLANK });
  const options = {
    container,
    eventBus,
    linkService,
    l10n: noTexts as never,
    textLayerMode: noTextLayer,
    // What was filled in or stamped belongs to the page.
    annotationMode: AnnotationMode.ENABLE,
    maxCanvasPixels,
    abortSignal,
  };
  const viewer = new PDFViewer(options);
  linkService.setViewer(viewer);
  return viewer;
}

/** Fetches of a long document only what is looked at. `fail` hears when the rest is refused later. */
export async function openDocument(
  url: string,
  signal: AbortSignal,
  fail: (error: unknown) => void,
): Promise<PDFDocumentProxy> {
  const port = new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
  signal.addEventListener('abort', () => port.terminate());
  const failure = new Promise<never>((_, reject) =>
    port.addEventListener('error', () => reject(createForeignAnswerError()), { once: true }),
  );
  // Heard once the document is there.
  failure.catch(() => undefined);
  const parts = new URL('assets/pdf/', document.baseURI).href;
  const source = await fetchSource(url, signal, fail);
  signal.throwIfAborted();
  const loading = getDocument({
    ...source,
    worker: PDFWorker.create({ port }),
    cMapUrl: `${parts}cmaps/`,
    iccUrl: `${parts}iccs/`,
    standardFontDataUrl: `${parts}standard_fonts/`,
    wasmUrl: `${parts}wasm/`,
    disableStream: true,
    disableAutoFetch: true,
  });
  signal.addEventListener('abort', () => void loading.destroy());
  return Promise.race([loading.promise, failure]);
}

/** All of the document, or what fetches it part by part where its server can do that. */
async function fetchSource(url: string, signal: AbortSignal, fail: (error: unknown) => void) {
  const answer = await ask(url, { signal });
  const length = Number(answer.headers.get('content-length'));
  const hasParts = answer.headers.get('accept-ranges') === 'bytes' && !answer.headers.get('content-encoding');
  if (!length || !hasParts) return { data: await answer.arrayBuffer() };
  void answer.body?.cancel();
  const range = new PDFDataRangeTransport(length, null);
  range.requestDataRange = (begin, end) =>
    void askPatiently(url, { signal, headers: { range: `bytes=${begin}-${end - 1}` } }).then(
      (part) => range.onDataRange(begin, new Uint8Array(part)),
      (error) => signal.aborted || fail(error),
    );
  return { range };
}

/** A page that is looked at in a dead spot shows when the network is back. */
async function askPatiently(url: string, request: RequestInit): Promise<ArrayBuffer> {
  try {
    return await (await ask(url, request)).arrayBuffer();
  } catch (error) {
    if (request.signal?.aborted || judgeFailure(error) === 'refused') throw error;
    await firstValueFrom(merge(PageLife.networkBack, timer(pause)));
    return askPatiently(url, request);
  }
}

async function ask(url: string, request: RequestInit): Promise<Response> {
  try {
    const answer = await checkResponse(await fetch(url, request));
    const isPage = answer.headers.get('content-type')?.includes('html');
    if (!isPage) return answer;
  } catch (error) {
    if (isKnError(error) || request.signal?.aborted) throw error;
  }
  throw createForeignAnswerError();
}
