import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { Icon } from '@library/kit/icon/icon';
import { Spinner } from '@library/kit/spinner/spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { holdScrolling } from './hold-scrolling';
import type { PdfPages } from './pdf-pages';

export interface PdfContent {
  url?: string;
  title?: string;
}

/**
 * Shows a document page by page. Classes on it: `stretched` fills the positioned parent, `modal` belongs to a dialog,
 * whose whole screen it takes at full size.
 */
@Component({
  selector: 'kh-pdf-viewer',
  imports: [Icon, Spinner, TranslatePipe],
  templateUrl: './pdf-viewer.html',
  styleUrl: './pdf-viewer.css',
  host: { class: 'kn-box', '[class.expanded]': 'isExpanded()', '(contextmenu)': '$event.preventDefault()' },
})
export class PdfViewer {
  /** Another document needs another viewer. */
  readonly content = input<PdfContent>();
  /** Whoever shows fields gives it; the document is all that counts here. */
  readonly field = input<unknown>();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly destroyRef = inject(DestroyRef);
  private readonly area = viewChild.required<ElementRef<HTMLDivElement>>('area');
  private pages?: PdfPages;
  private letScroll?: () => void;

  protected readonly keys = ShellTK;
  protected readonly loading = signal(false);
  protected readonly error = signal(false);
  protected readonly isExpanded = signal(false);
  protected readonly page = signal(1);
  protected readonly count = signal(0);
  protected readonly tools = [
    { icon: 'arrowUp', label: ShellTK.PreviousPageLabel, use: () => this.pages?.showPrevious() },
    { icon: 'arrowDown', label: ShellTK.NextPageLabel, use: () => this.pages?.showNext() },
    { icon: 'add', label: ShellTK.ZoomInLabel, use: () => this.pages?.zoom('in') },
    { icon: 'minus', label: ShellTK.ZoomOutLabel, use: () => this.pages?.zoom('out') },
  ];

  constructor() {
    afterNextRender(() => void this.open(this.content()?.url));
    this.destroyRef.onDestroy(() => {
      this.pages?.close();
      this.letScroll?.();
    });
  }

  protected toggleFullSize(): void {
    this.isExpanded.update((isExpanded) => !isExpanded);
    if (this.isExpanded()) {
      this.letScroll = holdScrolling(this.host);
    } else {
      this.letScroll?.();
      this.letScroll = undefined;
    }
  }

  private async open(url?: string): Promise<void> {
    this.loading.set(true);
    try {
      if (!url) throw new Error('PdfViewer: the document has no address');
      const { PdfPages } = await import('./pdf-pages');
      if (this.destroyRef.destroyed) return;
      this.pages = new PdfPages(this.area().nativeElement, (page) => this.page.set(page));
      this.count.set(await this.pages.open(url));
    } catch (error) {
      if (this.destroyRef.destroyed) return;
      console.warn('PdfViewer: the document did not open', error);
      this.error.set(true);
    } finally {
      this.loading.set(false);
    }
  }
}
