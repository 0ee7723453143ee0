/*
 * Clicks the links and the help button of a small host page and checks which modal the service
 * then holds and what its dialog shows. The host brings its own `ModalContainer`, so creating it
 * is all the setup that is needed.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Help } from '../help/help';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { ContentViewerLink } from './content-modal/content-viewer-link';
import { MapViewerLink } from './map-viewer-modal/map-viewer-link';
import { ModalContainer } from './modal-container/modal-container';
import { ModalSize } from './modal-config';
import { ModalService } from './modal.service';

/**
 * The two links sit in an element that counts clicks, like a row that reacts to being clicked
 * itself.
 */
@Component({
  selector: 'kn-test-host',
  imports: [ContentViewerLink, Help, MapViewerLink, ModalContainer],
  template: `
    <!-- eslint-disable-next-line -->
    <div (click)="rowClicks = rowClicks + 1">
      <a contentViewerLink [modalSize]="size()" [data]="{ markdown: 'Wear a helmet' }">Content</a>
      <a mapViewerLink [geoLocation]="{ lat: 1, lng: 2 }">Map</a>
    </div>
    <kn-help content="Ask the foreman" />
    <kn-modal-container />
  `,
})
class TestHost {
  readonly size = signal<'fit' | 'medium' | 'large' | 'fullScreen'>('medium');
  rowClicks = 0;
}

describe('viewers', () => {
  let host: TestHost;
  // Read anew on each call, so that polling sees the stack as it is at that moment.
  const open = () => TestBed.inject(ModalService).stack();

  beforeEach(() => {
    // An empty object takes the place of the location provider, so opening the map must not depend
    // on a real position.
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: LocationProvider, useValue: {} }],
    });
    host = TestBed.createComponent(TestHost).componentInstance;
  });

  // The last row has a size that the type does not know, which is why it is cast below. It expects
  // no display, and the text of a dialog is checked only in the rows that expect one.
  it.each([
    ['fit', ModalSize.Fit],
    ['fullScreen', ModalSize.FullScreen],
    ['full-screen', undefined],
  ] as const)(
    'opens content at the size %s as %s, without a click for the row around it',
    async (size, display) => {
      host.size.set(size as 'fit');
      await page.getByText('Content').click();
      await expect.poll(() => open()[0]?.display).toBe(display);
      // A click bubbles up to the surrounding element unless it is stopped, so 0 shows that the
      // link kept it to itself.
      expect(host.rowClicks).toBe(0);
      if (display) await expect.element(page.getByRole('dialog')).toHaveTextContent('Wear a helmet');
    },
  );

  it('opens a map', async () => {
    await page.getByText('Map').click();
    await expect.element(page.getByRole('dialog')).toHaveClass('modal-medium');
    // No translations are loaded, so the button is named by the translation key itself.
    await page.getByRole('button', { name: SharedTermsTK.ActionClose }).click();
    expect(open()).toEqual([]);
  });

  it('opens help', async () => {
    await page.getByRole('button', { name: SharedTermsTK.ActionShowMore }).click();
    await expect.element(page.getByRole('dialog')).toHaveTextContent('Ask the foreman');
  });
});
