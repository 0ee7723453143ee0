import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { AtWork } from '@library/foundation/device/at-work';
import { hasMouse } from '@library/foundation/device/has-mouse';
import { tabStopsIn } from '../../autofocus/tab-stops';
import { Layers } from '../layers';
import { ModalConfig } from '../modal-config';
import { modalInjector } from '../modal-injector';
import { ModalService } from '../modal.service';
import { describeDialog } from '../describe-dialog';
import { nameOfDialog } from '../name-of-dialog';
import { focusQuietly } from '../quiet-focus';

/** A component may carry a guard of its own, asked when the opener gave none. */
interface Guarded {
  guard?: boolean | (() => boolean);
}

/** Shows a component in the middle of the window. */
@Component({
  selector: 'kn-modal-centered-render',
  imports: [NgComponentOutlet],
  template: `
    <ng-template
      [ngComponentOutlet]="config().type"
      [ngComponentOutletInjector]="injector()"
      #content="ngComponentOutlet"
    />
  `,
  styleUrl: './centered-modal.css',
  host: {
    '[class]': `'modal-' + config().display`,
    role: 'dialog',
    'aria-modal': 'true',
    tabindex: '-1',
    '(pointerdown)': 'pressed = $event.target',
    '(click)': 'clickBeside()',
  },
})
export class CenteredModal implements OnInit {
  readonly config = input.required<ModalConfig>();

  private readonly modals = inject(ModalService);
  private readonly parent = inject(Injector);
  private readonly layers = inject(Layers);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly content = viewChild.required<NgComponentOutlet<Guarded>>('content');

  protected readonly injector = computed(() => {
    const config = this.config();
    return modalInjector(this.modals, config, config.data ?? {}, this.parent);
  });

  protected pressed: EventTarget | null = null;

  constructor() {
    const before = document.activeElement;
    this.host.addEventListener('input', () => this.modals.noteInput(this.config()));
    afterNextRender(() => {
      this.host.firstElementChild?.classList.add('kn-ends');
      this.host.ariaLabel = nameOfDialog(this.host, before);
      describeDialog(this.host);
      // The content may have taken the focus already.
      if (!this.host.contains(document.activeElement)) this.takeFocus();
    });
  }

  ngOnInit(): void {
    const { lock: isLock, wait: isWait } = this.config();
    const dismiss = () => this.dismiss();
    this.destroyRef.onDestroy(this.layers.open({ element: this.host, dismiss, isLock, isWait }));
  }

  /** Closes unless a guard holds the modal open. */
  dismiss(): void {
    if (!this.guarded()) this.modals.close(this.config());
  }

  /** A press that began inside the dialog and ended beside it leaves it open. */
  protected clickBeside(): void {
    if (this.pressed === this.host) this.dismiss();
  }

  /**
   * For who has opened it, in its first question. What comes unasked is answered by no key and no press that was meant
   * for elsewhere.
   */
  private takeFocus(): void {
    const isAsked = AtWork.hasAsked;
    const question = isAsked && hasMouse() && this.firstQuestion();
    if (question) focusQuietly(question);
    else this.host.focus({ preventScroll: true });
    if (isAsked || this.config().lock) return;
    AtWork.ignorePresses(this.host, AtWork.pause);
    this.destroyRef.onDestroy(AtWork.ignoreTyping());
  }

  private firstQuestion(): HTMLElement | undefined {
    return tabStopsIn(this.host).find((element) => element.matches('input, textarea, select'));
  }

  private guarded(): boolean {
    const { guard, lock, wait } = this.config();
    if (lock || wait) return true;
    if (guard !== undefined) return guard;
    const own = this.content().componentInstance?.guard;
    return typeof own === 'function' ? own.call(this.content().componentInstance) : !!own;
  }
}
