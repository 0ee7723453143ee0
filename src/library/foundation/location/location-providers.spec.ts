/*
 * Tests how the device is located, how the maps service is loaded and asked, and how the map
 * wrapper reports changes. No test reaches a real browser position or maps service: each provider
 * gets a window made of plain objects, and a fake library stands in for the maps. The fakes share
 * mocks and two variables at module level, because the code under test creates the library's
 * objects itself and tests could not get hold of them otherwise.
 */
import { TranslateService } from '@ngx-translate/core';
import { SystemPrompts } from '../device/system-prompts';
import type { WindowWrapper } from '../device/window-wrapper';
import { DefaultLocationProvider } from './default-location-provider';
import { GoogleLocationProvider } from './google-location-provider';
import { GoogleMapWrapper } from './google-map-wrapper';
import type { GoogleMapsApi, PositionEvent } from './google-maps';

const translate = { instant: (key: string) => key } as TranslateService;
const unavailable = 'detect_location_error_position_unavailable';

describe('DefaultLocationProvider', () => {
  // Whatever is in the second argument replaces the same property of the window as a whole. A test
  // that passes its own navigator must therefore repeat the geolocation in it, and the first
  // argument then goes unused.
  const locate = (getCurrentPosition: Geolocation['getCurrentPosition'], more = {}) => {
    const window = { navigator: { geolocation: { getCurrentPosition } }, ...more };
    return new DefaultLocationProvider(translate, window as unknown as WindowWrapper).locate();
  };
  // The fifth decimal is the last one kept: 12.3456789 becomes 12.34568, and -0.000001 becomes
  // zero.
  const position = { coords: { latitude: 12.3456789, longitude: -0.000001 } } as GeolocationPosition;

  it('rounds the position to a metre', async () => {
    const found = await locate((succeed) => succeed(position));
    // Rounding a small negative number can give -0, which toEqual tells apart from 0; closeTo
    // accepts both.
    expect(found).toEqual({ lat: 12.34568, lng: expect.closeTo(0), zoom: 15 });
  });

  it.each([
    ['prompt', 1],
    ['granted', 0],
  ])('counts as a question of the system while the permission is "%s": %i', async (state, count) => {
    const asked = vi.fn();
    const subscription = SystemPrompts.opened.subscribe(asked);
    const geolocation = { getCurrentPosition: (succeed: PositionCallback) => succeed(position) };
    await locate(vi.fn(), { navigator: { geolocation, permissions: { query: async () => ({ state }) } } });
    // The subject is shared by all tests, so the spy must not stay subscribed.
    subscription.unsubscribe();
    expect(asked).toHaveBeenCalledTimes(count);
  });

  it('asks the native wrapper where there is one', async () => {
    // Answers with a promise, unlike the browser's function, which takes callbacks. The browser's
    // mock never answers here, so the latitude can only come from the plugin.
    const getCurrentPosition = vi.fn(async () => position);
    const native = { isNativePlatform: () => true, isPluginAvailable: () => true };
    const Capacitor = { ...native, registerPlugin: () => ({ getCurrentPosition }) };
    expect((await locate(vi.fn(), { Capacitor })).lat).toBe(12.34568);
    expect(getCurrentPosition).toHaveBeenCalledWith({
      enableHighAccuracy: true,
      timeout: 15000,
      maximumAge: 0,
    });
  });

  // Numbers are the codes of the browser's own errors, the texts are other codes that lead to the
  // same messages. An error without a code gets the message for unknown reasons.
  it.each([
    [1, 'detect_location_error_permission_denied'],
    [2, unavailable],
    [3, 'detect_location_error_detect_timed_out'],
    ['OS-PLUG-GLOC-0003', 'detect_location_error_permission_denied'],
    ['OS-PLUG-GLOC-0007', unavailable],
    ['OS-PLUG-GLOC-0010', 'detect_location_error_detect_timed_out'],
    [undefined, 'detect_location_error_unknown'],
  ])('says why it failed with code %s', async (code, message) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // Every code goes in through the browser's error callback, also the texts.
    const failing = locate((_, fail) => fail?.({ code } as unknown as GeolocationPositionError));
    await expect(failing).rejects.toThrow(message);
  });
});

/**
 * Keeps one listener for each event, so a second one for the same event would replace the first.
 * Setting the zoom calls its listener at once, even if the number stays the same, which lets a
 * wrapper that answers its own changes show up as extra reports.
 */
class FakeMap {
  zoom = 3;
  /**
   * Belongs to the instance, so each test counts the pans of its own map only.
   */
  panTo = vi.fn();
  private readonly listeners: Record<string, (event?: unknown) => void> = {};
  constructor(
    readonly element: HTMLElement,
    readonly options: Record<string, unknown>,
  ) {
    this.zoom = options['zoom'] as number;
  }
  addListener = (event: string, listener: () => void) => void (this.listeners[event] = listener);
  getZoom = () => this.zoom;
  setZoom(zoom: number) {
    this.zoom = zoom;
    // Nobody may be listening yet: the wrapper draws its first marker before it adds listeners.
    this.listeners['zoom_changed']?.();
  }
  click = (lat: number, lng: number) =>
    this.listeners['click']({ latLng: { lat: () => lat, lng: () => lng } });
}

const geocode = vi.fn();
const getQueryPredictions = vi.fn();
const setPosition = vi.fn();
/**
 * The map that was built last, and the way to drag the pin that last got a listener. Both are
 * replaced whenever a test opens another wrapper.
 */
let map: FakeMap;
let drag: (lat: number, lng: number) => void;
const maps = {
  Map: class extends FakeMap {
    constructor(element: HTMLElement, options: Record<string, unknown>) {
      super(element, options);
      // eslint-disable-next-line @typescript-eslint/no-this-alias
      map = this;
    }
  },
  Marker: class {
    setPosition = setPosition;
    addListener = (_: 'dragend', listener: (event: PositionEvent) => void) =>
      (drag = (lat, lng) => listener({ latLng: { lat: () => lat, lng: () => lng } }));
  },
  Geocoder: class {
    geocode = geocode;
  },
  LatLngBounds: class {
    /**
     * Keeps one corner, which is all that a test reads of the bounds.
     */
    constructor(readonly southWest: object) {}
  },
  places: {
    AutocompleteService: class {
      getQueryPredictions = getQueryPredictions;
    },
  },
} as unknown as GoogleMapsApi;

const baseUrl = 'https://maps.test/api';

/**
 * Each provider gets a document of its own, so the scripts it adds can be counted without those of
 * other tests. The window is returned as well, because tests put the library there later to play
 * the end of loading.
 */
function createProvider({ google, region }: { google?: { maps: GoogleMapsApi }; region?: string } = {}) {
  const document = new DOMParser().parseFromString('<html></html>', 'text/html');
  const window = { document, google } as unknown as WindowWrapper;
  const context = { get: () => ({ region }) };
  return {
    window,
    document,
    provider: new GoogleLocationProvider(translate, window, 'k1', context, baseUrl),
  };
}

describe('GoogleLocationProvider', () => {
  beforeEach(() => {
    vi.resetAllMocks();
    // Loading is awaited by the clock, so tests move the time on by themselves instead of waiting
    // for seconds.
    vi.useFakeTimers();
    vi.spyOn(console, 'warn').mockReturnValue();
  });
  afterEach(() => vi.useRealTimers());

  it('is ready when the library is, not when its script is there', async () => {
    const { provider, window, document } = createProvider();
    // The script is added on construction, before anybody asks for the library.
    expect(document.scripts[0].src).toBe(`${baseUrl}/js?key=k1&callback=Function.prototype&libraries=places`);
    const ready = vi.fn();
    void provider.ready().then(ready);
    // A second without the library leaves the promise open; once the library is on the window, 100
    // ms are enough to notice it.
    await vi.advanceTimersByTimeAsync(1000);
    expect(ready).not.toHaveBeenCalled();
    window.google = { maps };
    await vi.advanceTimersByTimeAsync(100);
    expect(ready).toHaveBeenCalledWith(true);
  });

  it('fails when the script does or takes too long, and then tries again', async () => {
    const { provider, document } = createProvider();
    // The expectation is attached before the script fails, so the rejection has a handler when it
    // comes.
    const failed = expect(provider.findAddress({ lat: 1, lng: 2 })).rejects.toThrow(unavailable);
    document.scripts[0].dispatchEvent(new Event('error'));
    await failed;
    // The failed script is removed, which makes room for the next attempt to add exactly one.
    expect(document.scripts).toHaveLength(0);

    // This attempt gets neither an error nor a library, so only the limit of 15 seconds can end
    // it.
    const late = expect(provider.ready()).rejects.toThrow(unavailable);
    expect(document.scripts).toHaveLength(1);
    await vi.advanceTimersByTimeAsync(15_000);
    await late;
  });

  it('suggests places once the network is back after a start without it', async () => {
    const { provider, window, document } = createProvider();
    document.scripts[0].dispatchEvent(new Event('error'));
    await expect(provider.ready()).rejects.toThrow(unavailable);
    getQueryPredictions.mockImplementation((_, answer) => answer([{ description: 'Rome' }], 'OK'));
    const found = provider.search('rome');
    // The search itself starts the new attempt, and it waits for the library before it asks for
    // suggestions.
    expect(document.scripts).toHaveLength(1);
    window.google = { maps };
    await vi.advanceTimersByTimeAsync(100);
    expect(await found).toEqual([{ _id: '', _display: 'Rome' }]);
  });

  it('suggests places near the region', async () => {
    const { provider } = createProvider({ google: { maps }, region: 'FR' });
    getQueryPredictions.mockImplementation((_, answer) =>
      answer([{ description: 'Rome, Italy', place_id: 'p1' }, { description: 'rome' }], 'OK'),
    );
    // Blank text is answered without asking the service, while other text is passed on as typed,
    // with its trailing space.
    expect(await provider.search('  ')).toEqual([]);
    expect(getQueryPredictions).not.toHaveBeenCalled();
    expect(await provider.search('rome ')).toEqual([
      { _id: 'p1', _display: 'Rome, Italy' },
      { _id: '', _display: 'rome' },
    ]);
    const [{ input, bounds }] = getQueryPredictions.mock.lastCall ?? [];
    expect([input, bounds.southWest.lat]).toEqual(['rome ', -25.2744 - 34218]);
  });

  it.each([
    ['ZERO_RESULTS', { found: [] }],
    ['UNKNOWN_ERROR', { failure: unavailable }],
  ])('tells places that nobody knows from a search that failed: %s', async (status, expected) => {
    const { provider } = createProvider({ google: { maps } });
    getQueryPredictions.mockImplementation((_, answer) => answer(null, status));
    // Turns success and failure into plain objects, so one assertion serves both rows.
    const outcome = provider.search('rome').then(
      (found) => ({ found }),
      ({ message }) => ({ failure: message }),
    );
    expect(await outcome).toEqual(expected);
  });

  it('finds addresses', async () => {
    const { provider } = createProvider({ google: { maps } });
    // Types are given as one text parted by spaces, as a component can have several. The short
    // name equals the long one unless a test names it.
    const component = (types: string, long_name: string, short_name = long_name) => ({
      types: types.split(' '),
      long_name,
      short_name,
    });
    geocode.mockResolvedValue({
      results: [
        {
          formatted_address: '5 High St, Perth',
          address_components: [
            component('street_number', '5'),
            component('route', 'High Street', 'High St'),
            component('administrative_area_level_1 political', 'Western Australia', 'WA'),
            component('floor', '3'),
          ],
          geometry: { location: { lat: () => -31.9512345, lng: () => 115.8 } },
        },
      ],
    });
    // The street is put together from the number and the long name of the route, so "High St"
    // becomes "5 High Street". The floor has no place in the result and is dropped.
    expect(await provider.findLocation('5 high street', 'AU')).toEqual({
      formattedAddress: '5 High St, Perth',
      address1: '5 High Street',
      state: 'Western Australia',
      lat: -31.95123,
      lng: 115.8,
    });
    geocode.mockResolvedValue({ results: [] });
    // A position without an address is still an answer, with 0 for the missing longitude. A text
    // that leads nowhere is a failure, since there is no position to give back.
    expect(await provider.findAddress({ lat: 1 })).toEqual({ lat: 1, lng: 0 });
    await expect(provider.findLocation('nowhere')).rejects.toThrow(unavailable);
    geocode.mockRejectedValue(new Error('ZERO_RESULTS'));
    await expect(provider.findAddress({ lat: 1 })).rejects.toThrow(unavailable);
  });

  it('gives the address of a picture', () => {
    const { provider } = createProvider();
    // Without a zoom the picture gets 3, and without a size or marker their parameters are left
    // out.
    expect(provider.getMapUrl(1.5, -2)).toBe(`${baseUrl}/staticmap?key=k1&center=1.5,-2&scale=1&zoom=3`);
    const size = { width: 640, height: 280 };
    expect(provider.getMapUrl(1, 2, { lat: 3, lng: 4 }, 9, size)).toMatch(/zoom=9&size=640x280&markers=3,4$/);
  });
});

describe('GoogleMapWrapper', () => {
  const open = (marker?: { lat: number; lng: number; zoom?: number }) => {
    // The library is on the window from the start, as the wrapper's constructor demands.
    const { provider } = createProvider({ google: { maps }, region: 'NZ' });
    const wrapper = new GoogleMapWrapper(provider, document.createElement('div'), marker);
    const changes = vi.fn();
    wrapper.markerChange.subscribe(changes);
    return { wrapper, changes };
  };

  it('starts at its marker, also on the equator, else at the region', () => {
    open({ lat: 0, lng: 10 });
    expect(map.options).toMatchObject({ center: { lat: 0, lng: 10 }, zoom: 3 });
    expect(setPosition).toHaveBeenLastCalledWith({ lat: 0, lng: 10 });
    // One coordinate may be 0, as on the equator above, but both together mean that there is no
    // place. The map then starts at the region and the pin is hidden.
    open({ lat: 0, lng: 0 });
    expect(map.options).toMatchObject({ center: { lat: -40.9006, lng: 174.886 }, zoom: 3 });
    expect(setPosition).toHaveBeenLastCalledWith(null);
  });

  it('reports clicks, changes of the zoom and where the marker was dragged', () => {
    const { wrapper, changes } = open();
    // Without a marker there is nothing to report, yet the zoom of 4 is kept by the map and
    // appears in the report of the click.
    map.setZoom(4);
    expect(changes).not.toHaveBeenCalled();
    map.click(1.2345678, 2);
    map.setZoom(9);
    drag(3, 4.5678912);
    // Three actions give exactly three reports, although drawing the marker sets the zoom each
    // time and so calls the zoom listener again.
    expect(changes.mock.calls.flat()).toEqual([
      { lat: 1.23457, lng: 2, zoom: 4 },
      { lat: 1.23457, lng: 2, zoom: 9 },
      { lat: 3, lng: 4.56789, zoom: 9 },
    ]);
    expect(wrapper.getMarkerLocation()).toEqual({ lat: 3, lng: 4.56789, zoom: 9 });
  });

  it('shows another marker without reporting it', () => {
    const { wrapper, changes } = open();
    wrapper.setMarker({ lat: 5, lng: 6, zoom: 12 });
    expect(map.panTo).toHaveBeenCalledWith({ lat: 5, lng: 6 });
    expect(map.zoom).toBe(12);
    // Another object with the same content counts as the same marker, so the map isn't panned
    // again.
    wrapper.setMarker({ lat: 5, lng: 6, zoom: 12 });
    expect(map.panTo).toHaveBeenCalledOnce();
    expect(changes).not.toHaveBeenCalled();
  });
});
