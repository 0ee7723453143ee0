/*
 * Mounts the directive on a single div whose message comes from a signal, and watches what the div
 * holds as messages change. `show` sets its messages one after another, lets the page settle after
 * each, and hands back the div with a spy on its `animate`. Text that comes or goes later, after a
 * press or a fade, is polled for.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ErrorMessage } from './error-message';

@Component({ imports: [ErrorMessage], template: '<div [knErrorMessage]="message()"></div>' })
class Page {
  readonly message = signal<string | null>(null);
}

describe('knErrorMessage', () => {
  async function show(...messages: (string | null)[]) {
    const fixture = TestBed.createComponent(Page);
    const element: HTMLElement = fixture.nativeElement.firstChild;
    const animate = vi.spyOn(element, 'animate');
    for (const message of messages) {
      fixture.componentInstance.message.set(message);
      await fixture.whenStable();
    }
    return { element, animate };
  }

  it('shows markup and runs none of it', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const { element } = await show(
      'Not <b>found</b><img src="x" onerror="alert(1)"><script>alert(2)</script>',
    );
    expect(element.innerHTML).toBe('Not <b>found</b><img src="x">');
    warn.mockRestore();
  });

  it.each(['pointerup', 'contextmenu', 'keydown'])(
    'moves nothing under a press, which ends with %s',
    async (end) => {
      // The press begins before the message is set, so the text is held back and the div is still
      // empty when `show` returns.
      dispatchEvent(new Event('pointerdown'));
      const { element } = await show('Wrong');
      expect(element.textContent).toBe('');
      dispatchEvent(new Event(end));
      await expect.poll(() => element.textContent).toBe('Wrong');
    },
  );

  it('keeps the text until it has faded out', async () => {
    const { element } = await show('Wrong', null);
    expect(element.textContent).toBe('Wrong');
    await expect.poll(() => element.textContent).toBe('');
  });

  it('lets a new message end the fading of the last one', async () => {
    // The empty string equals the initial message and starts no fade; the other three start one
    // each. The last cancels the fade-out, whose end would otherwise empty the div.
    const { element, animate } = await show('', 'Wrong', null, 'Still wrong');
    await Promise.all(element.getAnimations().map((animation) => animation.finished));
    expect(element.textContent).toBe('Still wrong');
    expect(animate).toHaveBeenCalledTimes(3);
  });
});
