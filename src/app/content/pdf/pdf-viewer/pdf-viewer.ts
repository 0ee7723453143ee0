import {
  Component,
  DestroyRef,
  ElementRef,
  OnInit,
  afterNextRender,
  computed,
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
import { ErrorType } from '@sdk';
import { ErrorMessage } from '../../error-message/error-message';
import { KeptPlaces } from '../../kept-places';
import { holdScrolling } from './hold-scrolling';
import { PdfPages } from './pdf-pages';

export interface PdfContent {
  /** Of the attachment, or of the asset. */
  id?: string | number;
  url?: string;
  /** For an address that holds for a short time only: each try asks for another. */
  findUrl?: () => Promise<string>;
  title?: string;
}

/** Each visit has a token of its own in the address. */
const token = /(_dlt|access_token)=[^&]*/;
const nameOf = ({ id, url = '' }: PdfContent = {}) => `document ${id ?? url.replace(token, '')}`;

/**
 * Shows a document page by page. Classes on it: `stretched` fills the positioned parent, `modal` belongs to a dialog,
 * whose whole screen it takes at full size.
 */
@Component({
  selector: 'kh-pdf-viewer',
  imports: [ErrorMessage, Icon, Spinner, TranslatePipe],
  templateUrl: './pdf-viewer.html',
  styleUrl: './pdf-viewer.css',
  host: {
    class: 'kn-box kn-fills',
    '[class.expanded]': 'isExpanded()',
    '(contextmenu)': '$event.preventDefault()',
    '(window:beforeprint)': 'takePictures()',
    '(window:afterprint)': 'dropPictures()',
  },
})
export class PdfViewer implements OnInit {
  /** Another document needs another viewer. */
  readonly content = input<PdfContent>();
  /** Whoever shows fields gives it; the document is all that counts here. */
  readonly field = input<unknown>();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly layers = inject(Layers);
  private readonly places = inject(KeptPlaces);
  private readonly destroyRef = inject(DestroyRef);
  private readonly area = viewChild.required<ElementRef<HTMLDivElement>>('area');
  private leaveFullSize?: () => void;

  protected readonly keys = ShellTK;
  protected readonly pages = new PdfPages();
  protected readonly isExpanded = signal(false);
  /** Of what is wrong with the document itself. */
  protected readonly reason = computed(() => {
    const failure = this.pages.failure();
    return failure?.type === ErrorType.Validation ? failure.message : undefined;
  });
  protected readonly open = () => {
    const { findUrl, url } = this.content() ?? {};
    void this.pages.open(this.area().nativeElement, findUrl ?? (() => url));
  };
  protected readonly tools = [
    { icon: 'arrowUp', label: ShellTK.PreviousPageLabel, use: () => this.pages.showPrevious() },
    { icon: 'arrowDown', label: ShellTK.NextPageLabel, use: () => this.pages.showNext() },
    { icon: 'add', label: ShellTK.ZoomInLabel, use: () => this.pages.zoom('in') },
    { icon: 'minus', label: ShellTK.ZoomOutLabel, use: () => this.pages.zoom('out') },
  ];

  constructor() {
    afterNextRender(this.open);
    this.destroyRef.onDestroy(() => {
      this.pages.close();
      this.leaveFullSize?.();
    });
  }

  ngOnInit(): void {
    const name = () => nameOf(this.content());
    this.pages.place = this.places.keep(this.destroyRef, name, () => this.pages.place);
  }

  /** Safari prints a canvas black that is on the screen. */
  protected takePictures(): void {
    this.dropPictures();
    for (const canvas of this.host.querySelectorAll<HTMLCanvasElement>(
      '.canvasWrapper > canvas:first-child',
    )) {
      const picture = new Image(canvas.width, canvas.height);
      picture.className = 'kn-paper-only';
      picture.src = canvas.toDataURL();
      canvas.after(picture);
    }
  }

  protected dropPictures(): void {
    this.host.querySelectorAll('.canvasWrapper > img').forEach((picture) => picture.remove());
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
