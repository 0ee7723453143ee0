import { Component, output } from '@angular/core';
import { Drawer } from '@library/kit/drawer/drawer';
import { OpenState } from './open-state';

/** A drawer that lies over the screen. */
@Component({
  selector: 'kh-drawer',
  imports: [Drawer],
  template: `<kn-drawer [open]="open" (openChange)="closed.emit()"><ng-content /></kn-drawer>`,
})
export class SideDrawer extends OpenState {
  /** The user wants it closed. */
  readonly closed = output<void>();
}
