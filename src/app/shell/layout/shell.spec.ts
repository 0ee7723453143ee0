/*
 * Lays out a whole Shell with header, menu, page and side drawer in a real browser, and checks how
 * the drawers, the focus and scrolling answer to width, keys, touch and navigation. The tests go
 * through open, which sets up the router, renders the host at a given width and returns the means
 * to resize it and to read the menu's state. Widths matter around 1440 pixels, where Shell starts
 * to pin the menu beside the page.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ShellTK } from '@app/core/dictionaries/shell';
import { ShellService } from '@app/core/shell/shell-service';
import { startCore } from '@app/core/testing/start-core';
import { Panel } from '@library/kit/panel/panel';
import { page, userEvent } from 'vitest/browser';
import { SideDrawer } from '../drawer/side-drawer';
import { Header } from '../header/header';
import { MenuDrawer } from '../menu-drawer/menu-drawer';
import { Shell } from './shell';

/**
 * Both the panel and the nav overflow. The nav comes last but is only 200 pixels wide, so
 * passScrollKeys must pass it over for the panel, as it takes the last area wider than half the
 * frame.
 */
@Component({
  selector: 'kv-test-host',
  imports: [Header, MenuDrawer, Panel, Shell, SideDrawer],
  template: `
    <div style="position: relative; height: 600px" [style.width.px]="width()">
      <kh-shell>
        <kh-header [menuDrawer]="menu" [rightDrawer]="right" />
        <kh-menu-drawer #menu><a href="#">Inspections</a></kh-menu-drawer>
        <kn-panel style="height: 200px"
          ><a href="#">A page</a><br />
          <p style="height: 900px"></p
        ></kn-panel>
        <nav class="kn-scrolls" style="width: 200px; height: 100px"><p style="height: 900px"></p></nav>
        <kh-drawer #right (closed)="right.open = false"><h2>Bridge</h2></kh-drawer>
      </kh-shell>
    </div>
  `,
})
class TestHost {
  /**
   * Shell ignores a width of 0, so the first resize counts as growth from nothing and opens the
   * menu if it reaches 1440.
   */
  readonly width = signal(0);
}

describe('kh-shell', () => {
  const menuLink = page.getByRole('link', { name: 'Inspections' });
  const menuButton = page.getByRole('button', { name: ShellTK.Menu, exact: true });

  async function open(width: number) {
    startCore({ routes: [{ path: '**', component: TestHost }] });
    const fixture = TestBed.createComponent(TestHost);
    const resize = async (width: number) => {
      fixture.componentInstance.width.set(width);
      await fixture.whenStable();
      // ResizeObserver reports after layout, which whenStable does not wait for.
      await new Promise((resolve) => setTimeout(resolve, 50));
    };
    await resize(width);
    const menu: HTMLElement = fixture.nativeElement.querySelector('kh-menu-drawer');
    return { resize, menu, isOpen: () => menu.classList.contains('open') };
  }

  // Going from 1800 to 1200 shrinks below 1440 and closes the menu, while 1800 to 1500 stays above
  // it and changes nothing. A menu closed by hand at 1500 opens again at 1700, because growth on a
  // wide screen opens it whatever was chosen before.
  it.each([
    ['opens it on a wide screen', [1800], undefined, true],
    ['leaves it closed on a narrow one', [1000], undefined, false],
    ['makes room for the page', [1800, 1200], undefined, false],
    ['makes room again', [1200, 1000], true, false],
    ['opens it as soon as there is room', [1200, 1500], undefined, true],
    ['opens it on every wider screen', [1500, 1700], false, true],
    ['lets a closed one be', [900, 1200], undefined, false],
    ['lets an open one be', [1800, 1500], undefined, true],
  ])('minds the menu: %s', async (_, [first, second], choice, expected) => {
    const { resize, isOpen } = await open(first);
    // The choice names the wanted state, so the toggle is used only where the menu is not in it
    // already.
    if (choice !== undefined && choice !== isOpen()) TestBed.inject(ShellService).toggleMenuDrawer();
    if (second) await resize(second);
    await expect.poll(isOpen).toBe(expected);
  });

  it('lays the menu over a narrow page, and gives the focus back', async () => {
    await open(390);
    await menuButton.click();
    await expect.element(menuLink).toBeVisible();
    await userEvent.tab();
    await expect.element(menuLink).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    await expect.element(menuLink).not.toBeInTheDocument();
    await expect.element(menuButton).toHaveFocus();
  });

  it('closes the menu also for the entry of the present page', async () => {
    const { isOpen } = await open(390);
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/next');
    await menuButton.click();
    await expect.poll(isOpen).toBe(true);
    // The router skips a navigation to the address it is at, so no NavigationStart comes; Shell
    // closes the menu on NavigationSkipped instead.
    await router.navigateByUrl('/next');
    await expect.poll(isOpen).toBe(false);
  });

  it('puts the menu before the page beside it, and goes on in the page that it led to', async () => {
    await open(1500);
    (menuButton.element() as HTMLElement).focus();
    await userEvent.tab({ shift: true });
    await expect.element(menuLink).toHaveFocus();
    await TestBed.inject(Router).navigateByUrl('/next');
    // The focus was in the menu, outside the page, so Shell moves it to main once the navigation
    // has ended.
    await expect.element(page.getByRole('main')).toHaveFocus();
    const panel = document.querySelector('main .kn-scrolls')!;
    await userEvent.keyboard('{PageDown}');
    await expect.poll(() => panel.scrollTop).toBeGreaterThan(0);
    // PageDown has handed the focus from main to the panel, so Tab goes on to the first link
    // inside it.
    await userEvent.tab();
    await expect.element(page.getByRole('link', { name: 'A page' })).toHaveFocus();
  });

  it('follows a finger', async () => {
    const { menu, isOpen } = await open(390);
    const swipe = (selector: string, distance: number) => {
      const finger = { pointerType: 'touch', clientX: 200, bubbles: true };
      const element = menu.querySelector(selector)!;
      element.dispatchEvent(new PointerEvent('pointerdown', finger));
      element.dispatchEvent(new PointerEvent('pointerup', { ...finger, clientX: 200 + distance }));
    };
    const main = page.getByRole('main').element();
    // Each pair is an offset from the starting point, not from the step before: the first is the
    // touchstart, the others are touchmoves.
    const slide = (x: number, ...way: [number, number][]) => {
      [[0, 0], ...way].forEach(([stepX, stepY], step) => {
        const place = { clientX: x + stepX, clientY: 300 + stepY };
        const touches = [new Touch({ identifier: 1, target: main, ...place })];
        const type = step ? 'touchmove' : 'touchstart';
        main.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }));
      });
      main.dispatchEvent(new TouchEvent('touchend', { bubbles: true }));
    };
    // Starts 100 pixels in, too far from the edge to open the menu.
    slide(100, [50, 0], [100, 0]);
    // An iPhone tells of the first pixel, wherever that leads.
    slide(5, [1, 0], [10, 40], [50, 90]);
    // Brings the class up to date first, as a menu opened by mistake might not show it yet.
    await TestBed.tick();
    expect(isOpen()).toBe(false);
    // Here the first pixel leads down but the finger then goes sideways, 50 against 10, so the
    // menu opens.
    slide(5, [0, 1], [20, 5], [50, 10]);
    await expect.poll(isOpen).toBe(true);
    swipe('.panel', -100);
    await expect.poll(isOpen).toBe(false);
  });

  it.each([
    [1500, true],
    [1000, false],
  ])('moves out of the way of the next page at %i pixels, but for a menu beside it', async (width, stays) => {
    const { isOpen } = await open(width);
    const shell = TestBed.inject(ShellService);
    // At 1500 the menu is open from the start, at 1000 it has to be opened, so both rows navigate
    // with both drawers open.
    if (!isOpen()) shell.toggleMenuDrawer();
    shell.openRightDrawer();
    await expect.element(page.getByRole('dialog', { name: 'Bridge' })).toBeVisible();
    await TestBed.inject(Router).navigateByUrl('/next');
    await expect.element(page.getByRole('dialog', { name: 'Bridge' })).not.toBeInTheDocument();
    expect(isOpen()).toBe(stays);
  });
});
