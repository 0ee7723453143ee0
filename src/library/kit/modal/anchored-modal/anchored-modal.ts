import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { tabStopsIn } from '../../autofocus/tab-stops';
import { ToastService } from '../../toast/toast.service';
import { Layers } from '../layers';
import { ModalConfig, ModalPosition } from '../modal-config';
import { modalInjector } from '../modal-injector';
import { ModalService } from '../modal.service';
import { Placement, placeAtAnchor } from './anchored-placement';

/** A press on an input focuses it first and clicks it next; the click belongs to the focus that opened the pop-up. */
const clickAfterFocus = 100;

/** Shows a component next to an element, until the user turns elsewhere. */
@Component({
  selector: 'kn-modal-anchored-render',
  imports: [NgComponentOutlet],
  template: `
    @if (openedByMouse()) {
      <div class="kn-backdrop" (wheel)="dismiss()"></div>
    }
    <div
      class="kn-layer kn-scrolls popup"
      [style.inset]="inset()"
      [style.max-height.px]="placement()?.maxHeight"
      [class.placed]="placement()"
      [class.shrunk]="placement()?.maxHeight"
    >
      <ng-container *ngComponentOutlet="config().type; injector: injector()" />
    </div>
  `,
  styleUrl: './anchored-modal.css',
  host: {
    '(document:click)': 'turnTo($event)',
    '(document:focusin)': 'turnTo($event)',
    '(keydown.tab)': 'leaveAt(-1, $event)',
    '(keydown.shift.tab)': 'leaveAt(0, $event)',
    '(window:keyboardDidHide)': 'followKeyboard()',
    '(window:keyboardDidShow)': 'place()',
    '(window:resize)': 'place()',
  },
})
export class AnchoredModal {
  readonly config = input.required<ModalConfig>();

  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly parent = inject(Injector);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  protected readonly injector = computed(() =>
    modalInjector(this.modals, this.config(), this.config().data, this.parent),
  );
  protected readonly openedByMouse = computed(() => this.config().event instanceof MouseEvent);
  protected readonly placement = signal<Placement | undefined>(undefined);
  protected readonly inset = signal<string | undefined>(undefined);

  constructor() {
    const place = () => this.place();
    const window = new ResizeObserver(place);
    // While one types or goes through the months, it stays on its side.
    const size = new ResizeObserver(() => this.place(this.placement()?.side));
    afterNextRender(() => {
      place();
      size.observe(this.content);
      window.observe(this.host);
      document.addEventListener('scroll', place, { capture: true, passive: true });
      for (const change of ['resize', 'scroll']) visualViewport!.addEventListener(change, place);
    });
    afterRenderEffect(() => {
      this.toasts.room();
      untracked(place);
    });
    const destroyRef = inject(DestroyRef);
    destroyRef.onDestroy(inject(Layers).open({ element: this.host, dismiss: () => this.dismiss() }));
    destroyRef.onDestroy(() => {
      size.disconnect();
      window.disconnect();
      document.removeEventListener('scroll', place, { capture: true });
      for (const change of ['resize', 'scroll']) visualViewport!.removeEventListener(change, place);
    });
  }

  dismiss(): void {
    this.modals.close(this.config());
  }

  protected place(side?: ModalPosition): void {
    const { position } = this.config();
    if (!position) return;
    const area = this.host.getBoundingClientRect();
    const seen = seenHeight() - area.top;
    const anchor = position.target.getBoundingClientRect();
    const width = this.popup.offsetWidth;
    // Not of what scrolls in it: where there is room again, it shrinks no longer.
    const height = this.content.offsetHeight;
    const local = new DOMRect(anchor.x - area.x, anchor.y - area.y, anchor.width, anchor.height);
    const placeAbove = (end: number) => {
      const room = { width: area.width, height: Math.min(seen, area.height - end) };
      return placeAtAnchor(local, { width, height }, room, position, side);
    };
    const placement = placeAbove(0);
    const left = area.left + placement.left;
    const end = this.toasts.endOf({ left, right: left + width });
    const final = end ? placeAbove(end) : placement;
    this.placement.set(final);
    // Above its anchor it grows upwards, and its end stays where it is.
    const above = `auto auto ${area.height - local.top}px`;
    const edges = final.side === ModalPosition.Top ? above : `${final.top}px auto auto`;
    this.inset.set(`${edges} ${final.left}px`);
  }

  /** The list of a text field is done with it; what a button opened stays. */
  protected followKeyboard(): void {
    if (this.isOfField) this.dismiss();
    else this.place();
  }

  protected turnTo(event: Event): void {
    if (!this.belongsToPopup(event)) this.dismiss();
  }

  /** It stands at the end of the page, yet behind its last entry one goes on where it was opened. */
  protected leaveAt(end: number, event: Event): void {
    if (tabStopsIn(this.popup).at(end) !== event.target) return;
    event.preventDefault();
    this.dismiss();
  }

  private get popup(): HTMLElement {
    return this.host.querySelector('.popup')!;
  }

  private get content(): HTMLElement {
    return this.popup.firstElementChild as HTMLElement;
  }

  private belongsToPopup(event: Event): boolean {
    const opening = this.config().event;
    const target = event.target;
    if (event === opening || !(target instanceof Node)) return true;
    // Also what lies above it: a question that the pop-up itself asked.
    if (this.popup.contains(target) || this.isAbove(target)) return true;
    if (!this.isOfField) return target === opening?.target && event.type === 'focusin';
    return (
      target === opening!.target ||
      (event.type === 'click' && event.timeStamp - opening!.timeStamp < clickAfterFocus)
    );
  }

  /** It was opened by the focus. */
  private get isOfField(): boolean {
    return ['focus', 'focusin'].includes(this.config().event?.type ?? '');
  }

  private isAbove(target: Node): boolean {
    const container = this.host.parentElement;
    const follows = this.host.compareDocumentPosition(target) & Node.DOCUMENT_POSITION_FOLLOWING;
    return !!container?.contains(target) && !!follows;
  }
}

/** The keyboard of a phone covers the rest of the page, which stays as it is. A zoomed page counts as a whole. */
function seenHeight(): number {
  const { offsetTop, height, scale } = visualViewport!;
  return offsetTop + height * scale;
}
