/*
 * Operates a form in the browser by what a user perceives: button names, labels and radio roles.
 */
import { page } from 'vitest/browser';

/** What a person does with a form on the page. */
export const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

export const write = (label: string, text: string) => page.getByLabelText(label).fill(text);

export async function choose(question: string, option: string): Promise<void> {
  const group = page.getByRole('radiogroup', { name: question });
  const radio = group.getByRole('radio', { name: option });
  await expect.element(radio).toBeEnabled();
  // A native click on a disabled radio does nothing, so the wait above must come first.
  (radio.element() as HTMLElement).click();
}
