import {
  Component,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { Layers } from '@library/kit/modal/layers';
import { Swipe } from '@library/kit/swipe/swipe';
import { TranslatePipe } from '@ngx-translate/core';
import { OpenState } from '../drawer/open-state';
import { onEdgeSwipe } from './edge-swipe';

/** Holds the menu at the left edge: over the screen, or beside it where there is room for both. */
@Component({
  selector: 'kh-menu-drawer',
  imports: [Swipe, TranslatePipe],
  templateUrl: './menu-drawer.html',
  styleUrl: './menu-drawer.css',
  host: {
    '[class.open]': 'open',
    '[class.pinned]': 'isPinned()',
    '[class.ready]': 'isReady()',
  },
})
export class MenuDrawer extends OpenState {
  /** The frame has room for the menu beside the screen. */
  readonly isPinned = signal(false);
  /** It has found its first place, and moves from now on. */
  readonly isReady = signal(false);

  protected readonly shellTK = ShellTK;
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');

  constructor() {
    super();
    const layers = inject(Layers);
    const host: HTMLElement = inject(ElementRef).nativeElement;
    afterNextRender(() => onEdgeSwipe(host.parentElement!, () => (this.open = true)));
    afterRenderEffect((onCleanup) => {
      if (!this.coversScreen) return;
      const element = this.panel().nativeElement;
      onCleanup(layers.open({ element, dismiss: () => (this.open = false) }));
      element.focus({ preventScroll: true });
    });
  }

  get coversScreen(): boolean {
    return this.open && !this.isPinned();
  }
}
