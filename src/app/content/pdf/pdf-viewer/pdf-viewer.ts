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
import { Layers } from '@library/kit/modal/layers';
import { Spinner } from '@library/kit/spinner/spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorMessage } from '../../error-message/error-message';
import { KeptPlaces } from '../../kept-places';
import { holdScrolling } from './hold-scrolling';
import { PdfPages, PdfPlace } from './pdf-pages';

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
  imports: [ErrorMessage, Icon, Spinner, TranslatePipe],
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
  private readonly layers = inject(Layers);
  private readonly area = viewChild.required<ElementRef<HTMLDivElement>>('area');
  private leaveFullSize?: () => void;

  protected readonly keys = ShellTK;
  protected readonly pages = new PdfPages();
  protected readonly isExpanded = signal(false);
  protected readonly open = () => void this.pages.open(this.area().nativeElement, this.content()?.url);
  protected readonly tools = [
    { icon: 'arrowUp', label: ShellTK.PreviousPageLabel, use: () => this.pages.showPrevious() },
    { icon: 'arrowDown', label: ShellTK.NextPageLabel, use: () => this.pages.showNext() },
    { icon: 'add', label: ShellTK.ZoomInLabel, use: () => this.pages.zoom('in') },
    { icon: 'minus', label: ShellTK.ZoomOutLabel, use: () => this.pages.zoom('out') },
  ];

  constructor() {
    this.pages.place = inject(KeptPlaces).keep<PdfPlace | undefined>('document', () => this.pages.place);
    afterNextRender(this.open);
    inject(DestroyRef).onDestroy(() => {
      this.pages.close();
      this.leaveFullSize?.();
    });
  }

  protected toggleFullSize(): void {
    if (this.leaveFullSize) this.leaveFullSize();
    else this.expand();
  }

  /** Lies over the page like a dialog, and closes like one. */
  private expand(): void {
    const letScroll = holdScrolling(this.host);
    const dismiss = () => this.leaveFullSize?.();
    const closeLayer = this.layers.open({ element: this.host, dismiss, isPart: true });
    this.isExpanded.set(true);
    this.leaveFullSize = () => {
      this.leaveFullSize = undefined;
      this.isExpanded.set(false);
      closeLayer();
      letScroll();
    };
  }
}
