/*
 * Checks computed styles and measured boxes in a real browser, which is told over the DevTools
 * protocol to act as if the user had chosen forced colours or less motion, or as if it printed.
 * Such a setting outlasts the test that made it, so the reset is registered together with it. Most
 * tests draw the same small host and read its styles after the switch.
 */
import type {} from '@vitest/browser-playwright';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { cdp } from 'vitest/browser';
import { Icon } from '../icon/icon';

@Component({
  selector: 'kn-test-host',
  imports: [Icon],
  template: `
    <kn-icon name="add" />
    <div style="width: 280px">
      <button type="button" class="kn-button">{{ word }}</button>
      <a href="#" class="kn-button"
        ><kn-icon name="add" /><span>{{ word }}</span></a
      >
    </div>
  `,
})
class TestHost {
  /**
   * No space or hyphen offers a place to break, so the styles must allow a break inside the word.
   */
  readonly word = 'Sicherheitsbegehungsprotokollvorlagen';
}

async function show(): Promise<HTMLElement> {
  const fixture = TestBed.createComponent(TestHost);
  await fixture.whenStable();
  return fixture.nativeElement;
}

it('a word that is longer than its button breaks', async () => {
  const host = await show();
  for (const button of host.querySelectorAll('.kn-button')) {
    // A range measures the text itself, which may stick out of the button without changing the
    // button's box.
    const text = document.createRange();
    text.selectNodeContents(button);
    const [inner, outer] = [text.getBoundingClientRect(), button.getBoundingClientRect()];
    expect(outer.width).toBeLessThanOrEqual(280);
    expect(inner.left).toBeGreaterThan(outer.left);
    expect(inner.right).toBeLessThan(outer.right);
  }
});

async function prefer(name: string, value: string): Promise<void> {
  const emulate = (value: string) =>
    cdp().send('Emulation.setEmulatedMedia', { features: [{ name, value }] });
  await emulate(value);
  onTestFinished(async () => void (await emulate('')));
}

it("symbols take the user's own colours", async () => {
  const host = await show();
  const { fill, color } = getComputedStyle(host.querySelector('kn-icon')!);
  // They must differ beforehand, or the last expectation would also hold without forced colours.
  expect(fill).not.toBe(color);
  await prefer('forced-colors', 'active');
  // Of the text beside them, which the browser paints in the user's.
  expect(getComputedStyle(host.querySelector('kn-icon')!).fill).toBe(color);
});

it("what is chosen stands out in the user's own colours", async () => {
  const host = await show();
  const chosen = host.appendChild(document.createElement('div'));
  chosen.className = 'kn-chosen';
  await prefer('forced-colors', 'active');
  // As the browser paints it, not as a style sheet wishes.
  const painted = (element: Element) => getComputedStyle(element).backgroundColor;
  // The browser resolves the system colour here, so the test needs no colour value of its own.
  host.style.background = 'Highlight';
  expect(painted(chosen)).toBe(painted(host));
  expect(getComputedStyle(chosen).forcedColorAdjust).toBe('none');
});

it("what is pressed has the ground on which the user's own colours show its symbol", async () => {
  const host = await show();
  // Takes the place of the host's own buttons. The plain button is the measure for the primary
  // one, and without a transition the colour isn't read halfway.
  host.querySelector('div')!.innerHTML =
    '<button></button><button class="kn-action primary" style="transition: none"></button>';
  await prefer('forced-colors', 'active');
  const [usual, primary] = host.querySelectorAll('button');
  expect(getComputedStyle(primary).backgroundColor).toBe(getComputedStyle(usual).backgroundColor);
});

it('what moves for ever stands still for who asks for less motion', async () => {
  const host = await show();
  // An inline style gives way only to an important rule, so a plain one in the style sheet
  // wouldn't pass.
  host.style.animation = 'turn 1s infinite';
  await prefer('prefers-reduced-motion', 'reduce');
  expect(getComputedStyle(host).animationIterationCount).toBe('1');
});

it('paper shows what no screen had reached yet, and nothing of what lies beneath a record', async () => {
  const host = document.body.appendChild(document.createElement('div'));
  // The tall block pushes the paragraph far below the window, where the browser may skip drawing
  // it.
  host.innerHTML =
    '<div style="height: 9000px"></div><p class="kn-when-near"><b>Last</b></p><p class="kn-beneath"><b>List</b></p>';
  const show = (media: string) => cdp().send('Emulation.setEmulatedMedia', { media });
  onTestFinished(async () => {
    host.remove();
    await show('');
  });
  // For each paragraph: whether its content is drawn and not skipped, and whether it takes up
  // height at all. On the screen the first is skipped but keeps its height; in print the second
  // has none.
  const seen = () =>
    [...host.querySelectorAll('b')].map((part) => [
      part.checkVisibility({ contentVisibilityAuto: true }),
      part.offsetHeight > 0,
    ]);
  await expect.poll(seen).toEqual([
    [false, true],
    [true, true],
  ]);
  await show('print');
  await expect.poll(seen).toEqual([
    [true, true],
    [false, false],
  ]);
});
