import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { page } from 'vitest/browser';
import { ToastContainer } from './toast-container';
import { ToastService } from './toast.service';

/** What stands at the lower edge of some screen, and what scrolls behind it. */
@Component({
  selector: 'kn-lower-edge',
  imports: [ToastContainer],
  template: `
    <div style="position: fixed; inset: 0; overflow: auto; padding-bottom: var(--kn-toasts, 0px)">
      @for (row of rows; track row) {
        <p>
          <button type="button">Row {{ row }}</button>
        </p>
      }
      <footer style="position: sticky; bottom: 0; display: flex; justify-content: space-between">
        <button type="button">Cancel</button><button type="button">Save</button>
      </footer>
    </div>
    <button type="button" style="position: absolute; right: 20px; bottom: calc(60px + var(--kn-toasts, 0px))">
      Add
    </button>
    <kn-toast-container />
  `,
})
class LowerEdge {
  readonly rows = Array.from({ length: 40 }, (_, index) => index + 1);
}

const isInReach = (button: Element) => {
  const { left, top, width, height } = button.getBoundingClientRect();
  return document.elementFromPoint(left + width / 2, top + height / 2) === button;
};
const find = (name: string) => page.getByRole('button', { name, exact: true }).element();

it.each([
  [390, 700],
  [1280, 800],
])('messages leave in reach whatever stands still, at %i px', async (width, height) => {
  await page.viewport(width, height);
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(LowerEdge);
  const toasts = TestBed.inject(ToastService);
  const names = ['Cancel', 'Save', 'Add'];
  toasts.success('Saved', { duration: 60_000 });
  const saved = page.getByText('Saved');
  await expect.element(saved).toBeVisible();
  await expect.element(page.getByRole('status')).toHaveTextContent(`${CommonTK.FeedbackSuccess}: Saved`);
  const top = Math.min(...names.map((name) => find(name).getBoundingClientRect().top));
  await expect.poll(() => saved.element().getBoundingClientRect().bottom).toBeLessThan(top);

  toasts.error('Refused');
  toasts.error('Refused once more, and for a reason that takes two lines on most of the phones');
  await expect.element(page.getByText('Refused', { exact: true })).toBeVisible();
  for (const name of names) await expect.poll(() => isInReach(find(name))).toBe(true);
  const last = find('Row 40');
  last.closest('div')!.scrollTo(0, 10_000);
  await expect.poll(() => isInReach(last)).toBe(true);
});

it('what goes by itself lets taps through, and what stays hides nothing that is pressed by mistake', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(LowerEdge);
  const toasts = TestBed.inject(ToastService);
  const target = (message: string) => {
    const { left, top } = page.getByText(message).element().getBoundingClientRect();
    return document.elementFromPoint(left + 5, top + 5)!.closest('kn-toast-container');
  };
  toasts.success('Saved', { duration: 60_000 });
  await expect.element(page.getByText('Saved')).toBeVisible();
  expect(target('Saved')).toBeNull();
  toasts.error('Refused');
  await expect.element(page.getByText('Refused')).toBeVisible();
  expect(target('Refused')).not.toBeNull();
});
