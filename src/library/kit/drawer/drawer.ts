import {
  Component,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  inject,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '../icon/icon';
import { Layers } from '../modal/layers';
import { nameOfDialog } from '../modal/name-of-dialog';
import { Swipe } from '../swipe/swipe';

/** A panel that slides in from the right, over the page. */
@Component({
  selector: 'kn-drawer',
  imports: [Icon, Swipe, TranslatePipe],
  templateUrl: './drawer.html',
  styleUrl: './drawer.css',
  host: { '[class.visible]': 'open()' },
})
export class Drawer {
  readonly open = model(false);
  /** Leaves a handle at the window's edge that opens and closes the drawer. */
  readonly showHandle = input(false, { transform: booleanAttribute });
  readonly handleIcon = input('arrowBack');
  /** What the drawer holds, for whoever can't see it. Without it, its heading tells, or what opened it. */
  readonly label = input<string>();

  protected readonly keys = SharedTermsTK;
  protected readonly name = signal<string | null>(null);
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');

  constructor() {
    const layers = inject(Layers);
    afterRenderEffect((onCleanup) => {
      if (!this.open()) return;
      const before = document.activeElement;
      const panel = this.panel().nativeElement;
      onCleanup(layers.open({ element: panel, dismiss: () => this.close() }));
      this.name.set(this.label() ?? nameOfDialog(panel, before));
      if (!panel.contains(before)) panel.focus({ preventScroll: true });
    });
  }

  close(): void {
    this.open.set(false);
  }
}
