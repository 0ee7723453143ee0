import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { findScale } from './pdf-pages';
import { PdfViewer } from './pdf-viewer';

@Component({
  imports: [PdfViewer],
  template: `
    <div class="around" style="position: relative; height: 500px; overflow: auto">
      <div style="height: 300px"></div>
      @if (isOpen()) {
        <kh-pdf-viewer />
      }
      <div style="height: 900px"></div>
    </div>
  `,
})
class Page {
  readonly isOpen = signal(true);
}

it('covers what is around it at full size, and gives back its place however it ends', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  vi.spyOn(console, 'warn').mockReturnValue();
  const { componentInstance: host } = TestBed.createComponent(Page);
  const fullSize = page.getByRole('button', { name: ShellTK.FullscreenLabel });
  await expect.element(fullSize).toBeVisible();
  const around = document.querySelector('.around')!;
  around.scrollTop = 200;
  const state = () => [around.scrollTop, getComputedStyle(around).overflow];
  for (const end of [() => fullSize.click(), () => host.isOpen.set(false)]) {
    await fullSize.click();
    expect(state()).toEqual([0, 'hidden']);
    await end();
    await expect.poll(state).toEqual([200, 'auto']);
  }
});

it.each([
  [1, 'in', 1.1],
  [1.1, 'in', 1.3],
  [9.5, 'in', 10],
  [10, 'in', 10],
  [1, 'out', 0.9],
  [0.9, 'out', 0.8],
  [0.15, 'out', 0.15],
] as const)('from %d one step %s leads to %d', (scale, direction, expected) => {
  expect(findScale(scale, direction)).toBe(expected);
});
