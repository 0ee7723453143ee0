import { AnnotationMode, PDFWorker, getDocument } from 'pdfjs-dist';
import { EventBus, LinkTarget, PDFLinkService, PDFViewer } from 'pdfjs-dist/web/pdf_viewer.mjs';

/** What a phone has room for. The part of a page that is looked at is drawn sharp on top of it. */
const maxCanvasPixels = 5_242_880;

const noTextLayer = 0;

/** The pages bring texts for buttons that we don't show. */
const noTexts = { pause: () => undefined, resume: () => undefined, translate: () => Promise.resolve() };

const steps = { in: 1.1, out: 1 / 1.1 };
const maxScale = 10;
const usualMinScale = 0.15;

/** Reads a document page by page, as they are looked at, and draws them below each other. */
export class PdfPages {
  private readonly closing = new AbortController();
  private readonly events = new EventBus();
  private readonly links = new PDFLinkService({
    eventBus: this.events,
    externalLinkTarget: LinkTarget.BLANK,
  });
  private readonly viewer: PDFViewer;
  private minScale = usualMinScale;

  /** The container scrolls, and holds the element that the pages go into. */
  constructor(
    private readonly container: HTMLDivElement,
    onPage: (page: number) => void,
  ) {
    const options = {
      container,
      eventBus: this.events,
      linkService: this.links,
      l10n: noTexts as never,
      textLayerMode: noTextLayer,
      // What was filled in or stamped belongs to the page.
      annotationMode: AnnotationMode.ENABLE,
      maxCanvasPixels,
      abortSignal: this.closing.signal,
    };
    this.viewer = new PDFViewer(options);
    this.links.setViewer(this.viewer);
    this.events.on('pagechanging', ({ pageNumber }: { pageNumber: number }) => onPage(pageNumber));
  }

  /** Settles with the number of pages, once the first has its place. */
  async open(url: string): Promise<number> {
    const { signal } = this.closing;
    const port = new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
    const failure = new Promise<never>((_, reject) => port.addEventListener('error', reject, { once: true }));
    const parts = new URL('assets/pdf/', document.baseURI).href;
    const loading = getDocument({
      url,
      worker: PDFWorker.create({ port }),
      cMapUrl: `${parts}cmaps/`,
      iccUrl: `${parts}iccs/`,
      standardFontDataUrl: `${parts}standard_fonts/`,
      wasmUrl: `${parts}wasm/`,
      disableStream: true,
      disableAutoFetch: true,
    });
    const release = () => void loading.destroy().finally(() => port.terminate());
    signal.addEventListener('abort', release);
    const opened = await Promise.race([loading.promise, failure]);
    signal.throwIfAborted();
    const placed = new Promise((resolve) => this.events.on('pagesinit', resolve, { once: true }));
    this.links.setDocument(opened);
    this.viewer.setDocument(opened);
    await placed;
    this.viewer.currentScaleValue = 'auto';
    this.minScale = Math.min(this.viewer.currentScale, usualMinScale);
    this.container.scrollTo(0, 0);
    return opened.numPages;
  }

  showNext(): void {
    this.viewer.nextPage();
  }

  /** The first page shows the margin above it too. */
  showPrevious(): void {
    this.viewer.previousPage();
    if (this.viewer.currentPageNumber === 1) this.container.scrollTo(0, 0);
  }

  zoom(direction: keyof typeof steps): void {
    this.viewer.currentScaleValue = String(findScale(this.viewer.currentScale, direction, this.minScale));
  }

  close(): void {
    this.viewer.setDocument(null);
    this.closing.abort();
  }
}

/** The next scale in tenths, always another one. */
export function findScale(scale: number, direction: keyof typeof steps, minScale = usualMinScale): number {
  const wanted = Math.round(scale * steps[direction] * 100) / 100;
  return direction === 'in'
    ? Math.min(Math.ceil(wanted * 10) / 10, maxScale)
    : Math.max(Math.floor(wanted * 10) / 10, minScale);
}
