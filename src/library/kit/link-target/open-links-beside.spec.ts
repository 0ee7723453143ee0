/*
 * Clicks real links in the document and records what opens them, once as in a browser and once as
 * in the native application. Each case lists the expected openings for both; an empty list means
 * that the listener leaves the click alone.
 */
import { TestBed } from '@angular/core/testing';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { LocalFileViewer } from './local-file-viewer';
import { openLinksBeside } from './open-links-beside';

const site = 'https://rules.example/safety';

it.each([
  ['another site', `<a href="${site}">`, ['_blank'], ['_system']],
  ['a file', '<a href="/assets/rules.pdf">', ['_blank'], ['_system']],
  ['another site that opens beside by itself', `<a href="${site}" target="_blank">`, [], ['_system']],
  ['a page of ours', '<a href="/#/n/5">', [], []],
  ['an address to write to', '<a href="mailto:ann@x.example">', [], []],
  ['a file on the device', '<a href="blob:x" target="_blank">', ['viewer'], ['viewer']],
  ['what something else has opened', `<a href="${site}" onclick="event.preventDefault()">`, [], []],
])('leaves the form where it is for %s', (_, html, inBrowser, inNative) => {
  // The page of the tests stays where it is, too.
  const stay = (event: Event) => event.preventDefault();
  for (const [isNative, expected] of [
    [false, inBrowser],
    [true, inNative],
  ] as const) {
    const opened: string[] = [];
    const open = (_url: string, target: string) => void opened.push(target);
    // Both ways of opening share one function, so the recorded target tells them apart: _blank
    // comes from the window, _system from the native browser. The latter is present in both
    // passes, so only isNative decides.
    const window = { open, cordova: { InAppBrowser: { open } } };
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: WindowWrapper, useValue: window },
        { provide: LocalFileViewer, useValue: { show: () => opened.push('viewer') } },
        { provide: DeviceService, useValue: { isNative: () => isNative } },
      ],
    });
    const add = vi.spyOn(document, 'addEventListener');
    TestBed.runInInjectionContext(openLinksBeside);
    // The listener is caught here because openLinksBeside returns nothing to remove it by. Left in
    // place, it would hear the clicks of later passes too.
    const [, listener] = add.mock.lastCall!;
    add.mockRestore();
    // Added after the listener under test, it runs later, so that one still sees a click that
    // nobody has prevented.
    document.addEventListener('click', stay);
    document.body.insertAdjacentHTML('beforeend', `${html}Link</a>`);
    const link = document.body.lastElementChild as HTMLElement;
    link.click();
    link.remove();
    document.removeEventListener('click', stay);
    document.removeEventListener('click', listener as EventListener);
    expect(opened).toEqual(expected);
  }
});
