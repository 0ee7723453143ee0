import { signal } from '@angular/core';
import { ShellDrawer } from '@app/core/shell/shell-service';

/** What the shell service opens and closes. */
export abstract class OpenState implements ShellDrawer {
  private readonly isOpen = signal(false);

  get open(): boolean {
    return this.isOpen();
  }
  set open(open: boolean) {
    this.isOpen.set(open);
  }
}
