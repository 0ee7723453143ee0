/*
 * Checks what StaticMap asks of the maps service, and whether a picture comes of it. A fake
 * LocationProvider records the calls of getMapUrl. Each row of the table gives a marker, a
 * container width and a provider, and the arguments of the one call they must lead to.
 */
import { TestBed } from '@angular/core/testing';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { StaticMap } from './static-map';

describe('kn-map', () => {
  const region = { lat: -25, lng: 133, zoom: 3 };

  async function show(marker: unknown, width: number, provider: object = { regionGeoLocation: region }) {
    const getMapUrl = vi.fn(() => 'data:,');
    TestBed.configureTestingModule({
      providers: [{ provide: LocationProvider, useValue: { getMapUrl, ...provider } }],
    });
    const fixture = TestBed.createComponent(StaticMap);
    const host: HTMLElement = fixture.nativeElement;
    host.style.width = `${width}px`;
    fixture.componentRef.setInput('marker', marker);
    await fixture.whenStable();
    // The ResizeObserver reports only after layout. The first width is taken without the resting
    // delay, so a short wait is enough.
    await new Promise((resolve) => setTimeout(resolve, 50));
    await fixture.whenStable();
    return { getMapUrl, image: host.querySelector('img') };
  }

  const marker = Object.freeze({ lat: -33.9, lng: 151.2 });

  // An undefined provider falls back on the default with a region, while {} has none. A width of
  // 800 is cut to 640; a width of 2 counts as mere borders and also asks for 640.
  it.each([
    [
      'a marker, closely',
      marker,
      300,
      {},
      [-33.9, 151.2, { ...marker, zoom: 15 }, 15, { width: 300, height: 280 }],
    ],
    [
      'the marker’s own zoom',
      { ...marker, zoom: 8 },
      800,
      {},
      [-33.9, 151.2, { ...marker, zoom: 8 }, 8, { width: 640, height: 280 }],
    ],
    [
      'the region without a whole marker',
      { lat: 1 },
      2,
      { regionGeoLocation: region },
      [-25, 133, undefined, 3, { width: 640, height: 280 }],
    ],
    [
      'the region for a cleared position',
      { lat: 0, lng: 0 },
      300,
      undefined,
      [-25, 133, undefined, 3, { width: 300, height: 280 }],
    ],
    ['the origin without a region', null, 300, {}, [0, 0, undefined, undefined, { width: 300, height: 280 }]],
  ])('shows %s', async (_, value, width, provider, expected) => {
    const { getMapUrl, image } = await show(value, width, provider);
    expect(getMapUrl.mock.calls).toEqual([expected]);
    expect(image).not.toBeNull();
  });

  it('shows nothing without room, or without a maps service', async () => {
    expect((await show(marker, 0)).getMapUrl).not.toHaveBeenCalled();
    // The TestBed can't be configured again once it has created a component.
    TestBed.resetTestingModule();
    expect((await show(marker, 300, { getMapUrl: undefined })).image).toBeNull();
  });
});
