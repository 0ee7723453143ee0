/*
 * Holds what screens and the frame share: title, busy flag, mode, named counters and the drawers
 * of the registered layout. Signals keep the state that can be read at any time, while the
 * subjects reach only those subscribed when something happens. An effect joins the title with the
 * prefix from `TitleConfig` and writes it to the document. Drawer calls change the layout's own
 * objects, and do nothing until a frame has registered.
 */
import { DOCUMENT, Service, computed, effect, inject, signal } from '@angular/core';
import { ModalService } from '@library/kit/modal/modal.service';
import { Subject } from 'rxjs';
import { TitleConfig } from './title-config';

export enum ShellMode {
  Stable = 0,
  Preview = 1,
}

export interface ShellDrawer {
  open: boolean;
}

/** The frame around the signed-in screens. */
export interface ShellLayout {
  menuDrawer?: ShellDrawer;
  leftDrawer?: ShellDrawer;
  rightDrawer?: ShellDrawer;
}

/** How screens talk to the frame around them. */
@Service()
export class ShellService {
  /**
   * Does not replay: a late subscriber learns the present state from `busy`.
   */
  readonly busyEvents = new Subject<boolean>();
  readonly menuOpened = new Subject<true>();
  /** The user asks to change between stable and preview content. */
  readonly toggleMode = new Subject<void>();

  private readonly titleConfig = inject(TitleConfig);
  private readonly document = inject(DOCUMENT);
  private readonly modals = inject(ModalService);
  private readonly screenTitle = signal('');
  private readonly isBusy = signal(false);
  private readonly currentMode = signal(ShellMode.Stable);
  /**
   * Replaced as a whole on every change, never mutated, since the sum is recomputed only when the
   * signal gets a new object.
   */
  private readonly counts = signal<Readonly<Record<string, number>>>({});
  private readonly total = computed(() =>
    Object.values(this.counts()).reduce((sum, count) => sum + count, 0),
  );
  private layout?: ShellLayout;

  constructor() {
    effect(() => {
      // While the modals report a lock, the screen's own title is withheld and only the
      // application's shows.
      const title = this.modals.isLocked() ? this.titleConfig.appTitle : this.title;
      // Empty parts drop out, so "DEV" and "Stored Forms" give "DEV: Stored Forms", and an empty
      // prefix leaves no stray colon.
      this.document.title = [this.titleConfig.prefix, title].filter(Boolean).join(': ');
    });
  }

  register(layout: ShellLayout): void {
    this.layout = layout;
  }

  get title(): string {
    return this.screenTitle() || this.titleConfig.appTitle;
  }
  setTitle(title: string | null | undefined): void {
    this.screenTitle.set(title ?? '');
  }

  /** Whether requests run. */
  get busy(): boolean {
    return this.isBusy();
  }
  set busy(busy: boolean) {
    this.isBusy.set(busy);
    // Sent after the signal is set, so a subscriber that reads `busy` sees the new value. It is
    // sent for every assignment, even of an unchanged value.
    this.busyEvents.next(busy);
  }

  get mode(): ShellMode {
    return this.currentMode();
  }
  set mode(mode: ShellMode) {
    this.currentMode.set(mode);
  }

  /** Raises one of the counters whose sum the header shows. */
  notify(key: string, amount = 1): void {
    this.reset(key, this.getNotificationCount(key) + amount);
  }

  done(key: string): void {
    const count = this.getNotificationCount(key);
    if (count > 0) this.reset(key, count - 1);
  }

  reset(key: string, value = 0): void {
    this.counts.update((counts) => ({ ...counts, [key]: value }));
  }

  getNotificationCount(key?: string): number {
    // Only a missing key asks for the sum; a key that was never raised counts as 0.
    return key === undefined ? this.total() : (this.counts()[key] ?? 0);
  }

  toggleMenuDrawer(): void {
    const menu = this.layout?.menuDrawer;
    if (!menu) return;
    menu.open = !menu.open;
    // Announced on opening alone, and only from here: `setOpen` changes a drawer silently.
    if (menu.open) this.menuOpened.next(true);
  }

  closeMenuDrawer(): void {
    this.setOpen('menuDrawer', false);
  }

  openLeftDrawer(): void {
    this.setOpen('leftDrawer', true);
  }

  closeLeftDrawer(): void {
    this.setOpen('leftDrawer', false);
  }

  openRightDrawer(): void {
    this.setOpen('rightDrawer', true);
  }

  closeRightDrawer(): void {
    this.setOpen('rightDrawer', false);
  }

  private setOpen(name: keyof ShellLayout, open: boolean): void {
    const drawer = this.layout?.[name];
    if (drawer) drawer.open = open;
  }
}
