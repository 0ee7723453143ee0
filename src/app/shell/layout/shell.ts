import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  contentChild,
  inject,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, NavigationStart, Router } from '@angular/router';
import { ShellLayout, ShellService } from '@app/core/shell/shell-service';
import { keepFocus } from '@library/kit/keep-focus/keep-focus';
import { SideDrawer } from '../drawer/side-drawer';
import { MenuDrawer } from '../menu-drawer/menu-drawer';
import { passScrollKeys } from './pass-scroll-keys';

/** From this width on the menu stands beside the screen. */
const desktopWidth = 1440;

/** The frame of the signed-in screens: a bar, the menu, a drawer, and the screen between them. */
@Component({
  selector: 'kh-shell',
  template: `
    <ng-content select="kh-menu-drawer" />
    <div class="kn-fills body" [inert]="menu()?.coversScreen">
      <ng-content select="kh-header" />
      <main #main class="kn-fills kn-scrolls" tabindex="-1"><ng-content /></main>
    </div>
    <ng-content select="kh-drawer" />
  `,
  styleUrl: './shell.css',
  host: {
    class: 'kn-fills',
    '[class.open-menu]': 'menu()?.open',
    '[class.pinned-menu]': 'menu()?.isPinned()',
    '[class.ready]': 'menu()?.isReady()',
  },
})
export class Shell implements ShellLayout {
  protected readonly menu = contentChild(MenuDrawer);
  private readonly drawer = contentChild(SideDrawer);
  private readonly main = viewChild.required<ElementRef<HTMLElement>>('main');

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly shell = inject(ShellService);
  private width = 0;

  constructor() {
    this.shell.register(this);
    keepFocus();
    const injector = inject(Injector);
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => {
        // Also the entry of the present page leads there.
        if (event instanceof NavigationStart || event instanceof NavigationSkipped) this.closeDrawers();
        // After the screens that know a better place for the focus.
        const enter = () => setTimeout(() => this.enterScreen());
        if (event instanceof NavigationEnd) afterNextRender(enter, { injector });
      });

    const observer = new ResizeObserver(() => this.follow(this.host.clientWidth));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    afterNextRender(() => {
      passScrollKeys(this.main().nativeElement);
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

  /** With the keyboard one goes on in the new page, and neither in the menu that led there nor at the top. */
  private enterScreen(): void {
    const main = this.main().nativeElement;
    const focused = document.activeElement;
    const isElsewhere = focused !== document.body && !this.host.contains(focused);
    const isInPage = main.contains(focused) && focused!.checkVisibility({ visibilityProperty: true });
    if (!isElsewhere && !isInPage) main.focus({ preventScroll: true });
  }

  private closeDrawers(): void {
    this.shell.closeRightDrawer();
    this.shell.closeLeftDrawer();
    if (this.width < desktopWidth) this.shell.closeMenuDrawer();
  }
}
