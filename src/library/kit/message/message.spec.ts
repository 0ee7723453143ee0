/*
 * Renders the message in a browser and works it by its buttons, found by their accessible names.
 * `show` sets the inputs, waits and returns a function, so that the height of the text can be
 * measured anew after each click.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ErrorType, KnRequestError } from '@sdk';
import { page } from 'vitest/browser';
import { Message } from './message';

describe('kn-message', () => {
  async function show(inputs: Record<string, unknown>) {
    // No translations are given, so terms appear as their keys, which is what the tests look for.
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(Message);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    return () => fixture.nativeElement.querySelector('.text').clientHeight as number;
  }

  // The heading ends at the line break, giving "Safety first" as the name in the expander's label.
  // The 200 sentences far exceed the clipped height.
  const content = '### Safety first\r\n' + 'Read before you start. '.repeat(200);
  const button = (name: string) => page.getByRole('button', { name });

  it('shows the beginning of a long text until it is opened', async () => {
    const height = await show({ content, showExpander: true });
    expect(height()).toBe(56);
    await button(`${SharedTermsTK.ActionExpand} Safety first`).click();
    expect(height()).toBeGreaterThan(56);
    await button(`${SharedTermsTK.ActionCollapse} Safety first`).click();
    expect(height()).toBe(56);
  });

  // Only an explicit `false` for `collapsed` opens the message at first; left out, it starts
  // clipped.
  it.each([{ showExpander: true, collapsed: false }, { showExpander: false }])(
    'shows all with %o',
    async (inputs) => {
      const height = await show({ content, ...inputs });
      expect(height()).toBeGreaterThan(56);
    },
  );

  it.each([
    ['another try after a failure', ErrorType.Server, 1],
    ['none after a refusal', ErrorType.Forbidden, 0],
  ])('offers %s', async (_, type, count) => {
    const retry = vi.fn();
    await show({ failure: new KnRequestError('', type), retry });
    const buttons = button(SharedTermsTK.ActionRetry);
    expect(buttons.elements()).toHaveLength(count);
    if (count) await buttons.click();
    // One call for the server failure shows that the click alone asked.
    expect(retry).toHaveBeenCalledTimes(count);
  });

  it('offers actions', async () => {
    const action = vi.fn();
    await show({ content: 'Not uploaded', actions: [{ label: 'Retry', action }] });
    await button('Retry').click();
    expect(action).toHaveBeenCalledOnce();
  });
});
