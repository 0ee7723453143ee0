/*
 * Tests the signature field in a real browser, by pointer events made by hand, by the keyboard and
 * by pictures from outside. The page feeds each emitted value back into the input, so the tests
 * also cover the way a picture returns to the canvas that it came from. Two helpers carry most of
 * them: one draws a zigzag, the other measures where ink lies, both in fractions of the canvas, so
 * that what was drawn and what was stored can be compared.
 */
import type {} from '@vitest/browser-playwright';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { provideTranslateService } from '@ngx-translate/core';
import { cdp, page, userEvent } from 'vitest/browser';
import { Signature } from './signature';

@Component({
  selector: 'kn-signature-page',
  imports: [Signature],
  template: `
    <kn-signature label="Signature" [control]="control" [value]="value()" (valueChange)="value.set($event)" />
  `,
})
class SignaturePage {
  readonly control = new KnControl();
  /** Comes back to the input, as in a form. */
  readonly value = signal<string | undefined>(undefined);
}

describe('kn-signature', () => {
  async function open({ isRequired }: Pick<KnControl, 'isRequired'> = {}) {
    // No translations are loaded, so the translate service gives back the keys themselves, and the
    // tests look for texts by key.
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(SignaturePage);
    fixture.componentInstance.control.isRequired = isRequired;
    await fixture.whenStable();
    const canvas = fixture.nativeElement.querySelector('canvas') as HTMLCanvasElement;
    // The pad sets this style when it starts to listen. Events sent earlier would be lost.
    await expect.poll(() => canvas.style.touchAction).toBe('none');
    return { fixture, host: fixture.componentInstance, canvas };
  }

  /** Draws a zigzag across the canvas at a height of it, all from 0 to 1. */
  async function sign(canvas: HTMLCanvasElement, from: number, to: number, height = 0.5) {
    const { left, top, width, height: total } = canvas.getBoundingClientRect();
    // A stroke from 0.1 to 0.9 takes 16 steps. One from 0.1 to 0.12 takes a single step, so it has
    // no move between press and lift and leaves a mere dot.
    const steps = Math.ceil((to - from) * 20);
    // Even steps lie 5 pixels above the height and odd ones 5 below. The last step has no button
    // pressed, as when a pen is lifted.
    const at = (step: number): PointerEventInit => ({
      clientX: left + width * (from + ((to - from) * step) / steps),
      clientY: top + total * height + (step % 2) * 10 - 5,
      buttons: step < steps ? 1 : 0,
      bubbles: true,
      pointerId: 1,
    });
    // The press must hit the canvas; the moves and the lift go to the window, where the pad
    // follows a stroke once it has begun.
    canvas.dispatchEvent(new PointerEvent('pointerdown', at(0)));
    for (let step = 1; step < steps; step++) {
      // The pad takes one point for each frame of the screen.
      await new Promise((resolve) => setTimeout(resolve, 17));
      window.dispatchEvent(new PointerEvent('pointermove', at(step)));
    }
    window.dispatchEvent(new PointerEvent('pointerup', at(steps)));
  }

  /** Where ink is: the left, right, top and bottom edge of it, each from 0 to 1. */
  async function ink(picture: string | HTMLCanvasElement | undefined) {
    // A missing picture leaves the context empty and so ends as null, just like a canvas without
    // ink.
    const source = typeof picture === 'string' ? new Image() : picture;
    if (source instanceof HTMLImageElement) {
      source.src = picture as string;
      await source.decode();
    }
    // 300 by 150 is the default size of a canvas. The picture is copied unscaled, so the fractions
    // hold for pictures of this size.
    const context = new OffscreenCanvas(300, 150).getContext('2d')!;
    if (source) context.drawImage(source, 0, 0);
    const { data } = context.getImageData(0, 0, 300, 150);
    // Four bytes make a pixel, the fourth being its opacity. Pixel 22530, for example, lies in
    // column 30 and row 75, which gives 0.1 and 0.5.
    const inked = [...Array(300 * 150).keys()].filter((pixel) => data[pixel * 4 + 3] > 0);
    const columns = inked.map((pixel) => pixel % 300);
    const rows = inked.map((pixel) => Math.floor(pixel / 300));
    const span = (places: number[]) =>
      places.reduce(([low, high], at) => [Math.min(low, at), Math.max(high, at)], [Infinity, -Infinity]);
    // Without ink the span would be infinite, hence null.
    return inked.length ? [...span(columns).map((x) => x / 300), ...span(rows).map((y) => y / 150)] : null;
  }

  it('puts the ink under the pen, down to the lowest strip', async () => {
    const { host, canvas } = await open();
    await sign(canvas, 0.1, 0.9, 0.94);
    expect(host.value()).toMatch(/^data:image\/png;base64,/);
    const [left, right, top, bottom] = (await ink(host.value()))!;
    expect(left).toBeCloseTo(0.1, 1);
    expect(right).toBeCloseTo(0.9, 1);
    // The zigzag runs evenly above and below its height, so the middle of the ink is compared. One
    // digit of precision allows a difference of less than 0.05.
    expect((top + bottom) / 2).toBeCloseTo(0.94, 1);
    expect([host.control.dirty, host.control.touched]).toEqual([true, true]);
  });

  it('is given by keyboard too, by the same rules', async () => {
    const { host, canvas } = await open();
    const area = page.getByRole('application', { name: 'Signature' });
    await expect.element(area).toHaveAccessibleDescription(CommonTK.SignatureKeysHint);
    // Where Tab begins without a focus is up to what was pressed before.
    (page.getByRole('button', { name: SharedTermsTK.ActionClear }).element() as HTMLElement).focus();
    // The canvas comes right before the clear button in the tab order.
    await userEvent.tab({ shift: true });
    expect(document.activeElement).toBe(canvas);
    await userEvent.keyboard('{ArrowRight}');
    // One press draws a line of 4 pixels, far less ink than a signature needs.
    expect(host.value()).toBeUndefined();
    // With shift the pen moves 20 times 4 pixels and leaves no ink, so the right edge measured
    // next is still that of the first tick.
    await userEvent.keyboard(`{Shift>}${'{ArrowRight}'.repeat(20)}{/Shift}`);
    const [, tick] = (await ink(canvas))!;
    // Right goes down 20 times and stays held while down follows 10 times, which draws at a slant.
    // From about 124 the pen reaches 244 across, and from 75 it reaches 115 downwards. The stroke
    // ends, and the value is written, once both keys are up.
    await userEvent.keyboard('{ArrowRight>20}{ArrowDown>10}{/ArrowRight}{/ArrowDown}');
    const [left, right, top, bottom] = (await ink(host.value()))!;
    // The earlier tick is part of the picture as well, so the ink begins left of its right edge.
    expect([left < tick, right > tick + 0.5, bottom - top > 0.2]).toEqual([true, true, true]);

    await userEvent.click(page.getByRole('button', { name: SharedTermsTK.ActionLock }));
    await userEvent.tab({ shift: true });
    // A locked field is no stop for the keyboard.
    expect(document.activeElement).not.toBe(canvas);
  });

  it('is drawn by the pen, also when the palm came down first', async () => {
    const { host, canvas } = await open();
    const { left, top } = canvas.getBoundingClientRect();
    // Its own pointerId keeps the palm apart from the pen, which has 1.
    const palm = { pointerId: 9, pointerType: 'touch', buttons: 1, clientX: left + 9, clientY: top + 9 };
    canvas.dispatchEvent(new PointerEvent('pointerdown', palm));
    // These events name no pointer type, so it is the single point of the resting palm that makes
    // it give way.
    await sign(canvas, 0.2, 0.9);
    // The palm leaves last, and that must not spoil the finished stroke.
    canvas.dispatchEvent(new PointerEvent('pointerup', { ...palm, bubbles: true }));
    expect((await ink(host.value()))?.[1]).toBeCloseTo(0.9, 1);
  });

  it('says that it is required', async () => {
    await open({ isRequired: true });
    const required = SharedTermsTK.ValidatorValueRequired;
    // The error comes before the hint, with a space between them.
    await expect
      .element(page.getByRole('application'))
      .toHaveAccessibleDescription(`${required} ${CommonTK.SignatureKeysHint}`);
  });

  it('takes no tick for a signature, and every stroke after one', async () => {
    const { fixture, host, canvas } = await open();
    await sign(canvas, 0.1, 0.12);
    expect(host.value()).toBeUndefined();
    // The dot was no signature but stays on the canvas, so its ink is counted and stored together
    // with this stroke.
    await sign(canvas, 0.2, 0.5);
    const first = host.value();
    // The first picture comes back while the next stroke is drawn: not one moment without ink.
    fixture.detectChanges();
    // Compared at once, without waiting: a canvas that was cleared and drawn again would be empty
    // at this moment.
    expect(canvas.toDataURL()).toBe(first);
    await sign(canvas, 0.6, 0.9);
    await fixture.whenStable();
    const [left, right] = (await ink(host.value()))!;
    // The last picture holds all three strokes, from the dot on the left to the end on the right.
    expect([left < 0.13, right > 0.85, host.value() === first]).toEqual([true, true, false]);
  });

  it('counts the ink, however tightly a browser packs the picture', async () => {
    const { host, canvas } = await open();
    const picture = 'data:image/png;base64,AA==';
    // The address is now only a few characters long, while the ink on the canvas is real. A rule
    // that went by the length of the address would refuse it.
    vi.spyOn(canvas, 'toDataURL').mockReturnValue(picture);
    await sign(canvas, 0.2, 0.5);
    expect(host.value()).toBe(picture);
  });

  it('shows what comes from outside, but no late picture over a cleared canvas', async () => {
    const { host, canvas } = await open();
    await sign(canvas, 0.1, 0.9);
    const picture = host.value();
    await userEvent.click(page.getByRole('button', { name: SharedTermsTK.ActionClear }));
    // Clearing writes null to the control, and the page receives undefined.
    expect([host.value(), await ink(canvas)]).toEqual([undefined, null]);

    host.value.set(picture);
    // Polled, because a picture is decoded before it can be drawn.
    await expect.poll(() => ink(canvas)).toEqual(await ink(picture));
    host.control.setValue(null);
    await expect.poll(() => ink(canvas)).toBeNull();
    host.control.setValue(picture);
    // Runs the effects, so that the drawing of the picture has begun before the value is taken
    // away again.
    TestBed.tick();
    host.control.setValue(null);
    TestBed.tick();
    // Polling would pass at once, as the canvas is empty already. The wait gives a late picture
    // time to appear.
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(await ink(canvas)).toBeNull();
  });

  it('takes nothing while locked or disabled', async () => {
    const { host, canvas } = await open();
    const clear = page.getByRole('button', { name: SharedTermsTK.ActionClear });
    await userEvent.click(page.getByRole('button', { name: SharedTermsTK.ActionLock }));
    await expect.element(clear).not.toBeInTheDocument();
    await sign(canvas, 0.1, 0.9);
    // Unlocked first, so that the next stroke is held off by the disabled control alone.
    await userEvent.click(page.getByRole('button', { name: SharedTermsTK.ActionUnlock }));
    host.control.disable();
    await expect.element(clear).not.toBeInTheDocument();
    await sign(canvas, 0.1, 0.9);
    expect([host.value(), await ink(canvas)]).toEqual([undefined, null]);
    host.control.enable();
    await expect.element(clear).toBeVisible();
    // The same stroke counts now, which shows that the pad listens again and that the earlier ones
    // failed for the right reason.
    await sign(canvas, 0.1, 0.9);
    expect(host.value()).toBeTruthy();
  });

  it('is printed as a picture: Safari would leave a black field', async () => {
    const { host, canvas } = await open();
    await sign(canvas, 0.1, 0.9);
    await expect.poll(() => host.value()).toBeTruthy();
    const show = (media: string) => cdp().send('Emulation.setEmulatedMedia', { media });
    // The emulated medium belongs to the browser page and would outlast this test.
    onTestFinished(async () => void (await show('')));
    // In the order of the document: the canvas first, then the picture that stands in for it on
    // paper.
    const seen = () =>
      [...canvas.parentElement!.querySelectorAll('canvas, img')].map((part) => part.checkVisibility());
    await expect.poll(seen).toEqual([true, false]);
    await show('print');
    // Not polled: the change of medium alone has to swap the two, with no render in between.
    expect(seen()).toEqual([false, true]);
  });
});
