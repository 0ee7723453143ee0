import { Component, DestroyRef, ElementRef, afterNextRender, contentChild, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { ShellLayout, ShellService } from '@app/core/shell/shell-service';
import { filter } from 'rxjs';
import { SideDrawer } from '../drawer/side-drawer';
import { MenuDrawer } from '../menu-drawer/menu-drawer';

/** From this width on the menu stands beside the screen. */
const desktopWidth = 1440;

/** The frame of the signed-in screens: a bar, the menu, a drawer, and the screen between them. */
@Component({
  selector: 'kh-shell',
  template: `
    <div class="body" [inert]="menu()?.coversScreen">
      <ng-content select="kh-header" />
      <main><ng-content /></main>
    </div>
    <ng-content select="kh-menu-drawer" />
    <ng-content select="kh-drawer" />
  `,
  styleUrl: './shell.css',
  host: {
    '[class.open-menu]': 'menu()?.open',
    '[class.pinned-menu]': 'menu()?.isPinned()',
    '[class.ready]': 'menu()?.isReady()',
  },
})
export class Shell implements ShellLayout {
  protected readonly menu = contentChild(MenuDrawer);
  private readonly drawer = contentChild(SideDrawer);

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly shell = inject(ShellService);
  private width = 0;

  constructor() {
    this.shell.register(this);
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationStart),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.closeDrawers());

    const observer = new ResizeObserver(() => this.follow(this.host.clientWidth));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    afterNextRender(() => {
      this.follow(this.host.clientWidth);
      observer.observe(this.host);
      requestAnimationFrame(() => this.menu()?.isReady.set(true));
    });
  }

  get menuDrawer(): MenuDrawer | undefined {
    return this.menu();
  }

  get rightDrawer(): SideDrawer | undefined {
    return this.drawer();
  }

  /** Opens the menu where the window grows wide enough for it, and makes room where it shrinks. */
  private follow(width: number): void {
    const menu = this.menu();
    if (!menu || !width) return;
    const isWide = width >= desktopWidth;
    menu.isPinned.set(isWide);
    if (width < this.width && !isWide) menu.open = false;
    if (width > this.width && isWide) menu.open = true;
    this.width = width;
  }

  private closeDrawers(): void {
    this.shell.closeRightDrawer();
    this.shell.closeLeftDrawer();
    if (this.width < desktopWidth) this.shell.closeMenuDrawer();
  }
}
