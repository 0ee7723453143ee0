import { inject, signal } from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { LostScripts } from '@app/core/errors/lost-scripts';
import { isScriptFailure } from '@app/core/errors/script-failure';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { holdPlace, leadIn } from '@library/kit/panel/hold-place';
import { ErrorType, KnRequestError, ensureKnRequestError } from '@sdk';
import type { PDFViewer } from 'pdfjs-dist/legacy/web/pdf_viewer.mjs';

/** What the user looks at: how far down and across a page, as a share of it, since pages differ in size. */
export interface PdfPlace {
  pageNumber: number;
  left: number;
  top: number;
  scale: string;
}

/** Why no other try helps, by the reader's names. */
const reasons: Partial<Record<string, string>> = {
  InvalidPDFException: ShellTK.ErrorDocumentDamaged,
  PasswordException: ShellTK.ErrorDocumentLocked,
};

const fit = 'auto';
const steps = { in: 1.1, out: 1 / 1.1 };
const maxScale = 10;
const usualMinScale = 0.15;

/** A document whose pages stand below each other, each drawn when it is looked at. */
export class PdfPages {
  readonly page = signal(1);
  readonly count = signal(0);
  readonly isOpening = signal(false);
  readonly failure = signal<KnRequestError | undefined>(undefined);
  /** Where the document is left, and where it opens again. */
  place?: PdfPlace;

  private readonly lostScripts = inject(LostScripts);
  private readonly text = injectText();
  private viewer?: PDFViewer;
  private minScale = usualMinScale;
  private closing = new AbortController();

  /** The container scrolls, and holds the element that the pages go into. */
  async open(container: HTMLDivElement, findUrl: () => Promise<string> | string | undefined): Promise<void> {
    this.close();
    const { signal } = (this.closing = new AbortController());
    this.failure.set(undefined);
    this.isOpening.set(true);
    try {
      const [url, { createViewer, openDocument }] = await Promise.all([findUrl(), import('./pdf-reader')]);
      if (!url) throw new KnRequestError('', ErrorType.NotFound);
      signal.throwIfAborted();
      const opened = await openDocument(url, signal, (error) => this.fail(error));
      signal.throwIfAborted();
      const viewer = (this.viewer = createViewer(container, signal));
      const placed = new Promise((resolve) => viewer.eventBus.on('pagesinit', resolve, { once: true }));
      viewer.linkService.setDocument(opened);
      viewer.setDocument(opened);
      await placed;
      this.count.set(opened.numPages);
      this.goTo(this.place);
      this.follow(viewer, signal);
    } catch (error) {
      if (!signal.aborted) this.fail(error);
    } finally {
      if (!signal.aborted) this.isOpening.set(false);
    }
  }

  showNext(): void {
    this.viewer?.nextPage();
  }

  /** The first page shows the margin above it too. */
  showPrevious(): void {
    this.viewer?.previousPage();
    if (this.viewer?.currentPageNumber === 1) this.viewer.container.scrollTo(0, 0);
  }

  zoom(direction: keyof typeof steps): void {
    const { viewer } = this;
    if (viewer) viewer.currentScaleValue = String(findScale(viewer.currentScale, direction, this.minScale));
  }

  close(): void {
    this.viewer?.setDocument(null as never);
    this.viewer = undefined;
    this.closing.abort();
  }

  private fail(error: unknown): void {
    console.warn(error);
    this.close();
    this.isOpening.set(false);
    const isLost = isScriptFailure(error);
    if (isLost) void this.lostScripts.count();
    const reason = reasons[(error as Error).name];
    if (reason) this.failure.set(new KnRequestError(this.text(reason), ErrorType.Validation));
    else
      this.failure.set(isLost ? new KnRequestError('', ErrorType.Connection) : ensureKnRequestError(error));
  }

  private goTo(place?: PdfPlace): void {
    const viewer = this.viewer!;
    viewer.currentScaleValue = fit;
    this.minScale = Math.min(viewer.currentScale, usualMinScale);
    const { container } = viewer;
    if (!place) return container.scrollTo(0, 0);
    viewer.currentScaleValue = place.scale;
    const holding = leadIn(container);
    this.closing.signal.addEventListener('abort', () => holding.abort());
    // Another version of the document may be shorter.
    const pageNumber = Math.min(place.pageNumber, viewer.pagesCount);
    // A page counts as large as the first until it has come.
    const go = () => {
      const { x, y, width, height } = this.measure(pageNumber);
      container.scrollBy(x + place.left * width, y + place.top * height);
    };
    holdPlace(container, go, holding);
  }

  /** Of a page, from the corner of what is seen. */
  private measure(pageNumber: number): DOMRect {
    const { container } = this.viewer!;
    const corner = container.getBoundingClientRect();
    const page = container.querySelector(`[data-page-number="${pageNumber}"]`)!.getBoundingClientRect();
    return new DOMRect(page.x - corner.x, page.y - corner.y, page.width, page.height);
  }

  private follow(viewer: PDFViewer, signal: AbortSignal): void {
    const { eventBus, container } = viewer;
    const showPage = () => this.page.set(viewer.currentPageNumber);
    eventBus.on('pagechanging', showPage);
    showPage();
    eventBus.on('updateviewarea', ({ location: { pageNumber } }: { location: PdfPlace }) => {
      const { x, y, width, height } = this.measure(pageNumber);
      this.place = { pageNumber, left: -x / width, top: -y / height, scale: viewer.currentScaleValue };
    });
    const size = new ResizeObserver(() => this.resize());
    size.observe(container);
    signal.addEventListener('abort', () => size.disconnect());
  }

  /** The pages fit each new width, unless the user has chosen a size. Paper takes them as they are drawn. */
  private resize(): void {
    const { viewer } = this;
    if (!viewer?.container.clientWidth || matchMedia('print').matches) return;
    if (viewer.currentScaleValue === fit) viewer.currentScaleValue = fit;
    else viewer.update();
  }
}

/** The next scale in tenths, always another one. */
export function findScale(scale: number, direction: keyof typeof steps, minScale = usualMinScale): number {
  const wanted = Math.round(scale * steps[direction] * 100) / 100;
  return direction === 'in'
    ? Math.min(Math.ceil(wanted * 10) / 10, maxScale)
    : Math.max(Math.floor(wanted * 10) / 10, minScale);
}
