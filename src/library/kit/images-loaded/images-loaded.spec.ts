/*
 * Puts images under the directive in a real browser and records, at each signal that they are
 * loaded, how many were still unfinished. One expected list, [0], therefore checks both that the
 * signal came and that it didn't come too early.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ImagesLoaded } from './images-loaded';

/**
 * The margin puts the lazy images far below the view, where the browser may put off loading them
 * until somebody scrolls.
 */
@Component({
  selector: 'kn-test-host',
  imports: [ImagesLoaded],
  template: `
    <div imagesLoaded #area (done)="unfinished.push(unfinishedOf(area))">
      @for (source of sources(); track source) {
        <img alt="" loading="lazy" style="margin-top: 9000px" [src]="source" />
      }
    </div>
  `,
})
class TestHost {
  readonly sources = signal<string[]>([]);
  /** How many images were not finished, each time that the directive was done. */
  readonly unfinished: number[] = [];

  /**
   * A failed image counts as complete too, so the missing picture also leaves 0.
   */
  protected unfinishedOf(area: Element): number {
    return [...area.querySelectorAll('img')].filter((image) => !image.complete).length;
  }
}

function picture(): string {
  const svg = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>';
  return URL.createObjectURL(new Blob([svg], { type: 'image/svg+xml' }));
}

it.each([
  ['without images', []],
  ['after pictures far down the page', [picture(), picture()]],
  ['after an image that fails', ['/missing.png']],
])('tells once that images are loaded, %s', async (_, sources) => {
  const { componentInstance: host } = TestBed.createComponent(TestHost);
  host.sources.set(sources);
  await expect.poll(() => host.unfinished).toEqual([0]);
});

it('does not wait for an image that was complete before', async () => {
  const image = Object.assign(new Image(), { src: picture() });
  // Once decoded, the image sends no further load event that the directive could wait for.
  await image.decode();
  const { componentInstance: host, nativeElement } = TestBed.createComponent(TestHost);
  nativeElement.querySelector('div').append(image);
  await expect.poll(() => host.unfinished).toEqual([0]);
});
