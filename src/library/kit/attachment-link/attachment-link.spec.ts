import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AttachmentsClient } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { DeviceService } from '@library/foundation/device/device-service';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { LocalFileViewer } from '../link-target/local-file-viewer';
import { ToastService } from '../toast/toast.service';
import { AttachmentLink } from './attachment-link';

@Component({
  selector: 'kn-test-host',
  imports: [AttachmentLink],
  template: `
    <span attachmentLink="file-1">Stored</span>
    <a href="https://files.example/plan.pdf" attachmentLink="file-1">Known</a>
  `,
})
class TestHost {}

describe('attachmentLink', () => {
  const url = 'https://files.example/1?_dlt=token';
  // The opener starts as our own window, so that finding null later proves that the directive
  // cleared it.
  const opened = () => ({ opener: window as Window | null, location: { href: '' }, close: vi.fn() });

  // The client answers at once with the url unless a test passes a function that waits or fails.
  function show(device: { isNative?: boolean }, getAttachmentUrl = vi.fn(async () => url)) {
    // Until a test gives it a tab, open returns null, as a browser does when it blocks a window.
    const wrapper = {
      location: { href: '' },
      open: vi.fn((): unknown => null),
      cordova: { InAppBrowser: { open: vi.fn() } },
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: WindowWrapper, useValue: wrapper },
        {
          provide: DeviceService,
          useValue: { isNative: () => !!device.isNative },
        },
        { provide: AttachmentsClient, useValue: { getAttachmentUrl } },
      ],
    });
    TestBed.createComponent(TestHost).detectChanges();
    return { wrapper, getAttachmentUrl };
  }

  it('opens a window within the click, cut off from ours, and leads it to the file', async () => {
    // Holds the resolve function as soon as the directive asks for the address, so the test
    // decides when the answer comes.
    let answer = (_: string) => undefined as void;
    const tab = opened();
    const { wrapper } = show(
      {},
      vi.fn(() => new Promise<string>((resolve) => (answer = resolve))),
    );
    wrapper.open.mockReturnValue(tab);
    // A span gets no click from Enter by itself, so this also covers the handling of keys.
    page.getByText('Stored').element().focus();
    await userEvent.keyboard('{Enter}');
    // The address is still pending here, so the window was opened without waiting for it. Browsers
    // may block one that opens long after the user's action.
    expect(wrapper.open).toHaveBeenCalledOnce();
    expect(tab.opener).toBeNull();
    answer(url);
    await expect.poll(() => tab.location.href).toBe(url);
  });

  it('closes the window again and says so when there is no address', async () => {
    const tab = opened();
    const { wrapper } = show(
      {},
      vi.fn(() => Promise.reject(new TypeError('offline'))),
    );
    wrapper.open.mockReturnValue(tab);
    await page.getByText('Stored').click();
    // The window is open before the request fails, so it has to be closed again afterwards.
    await expect.poll(() => tab.close.mock.calls.length).toBe(1);
    expect(TestBed.inject(ToastService).toasts()).toHaveLength(1);
  });

  it('prefers the address that its host has', async () => {
    const tab = opened();
    const { wrapper, getAttachmentUrl } = show({});
    wrapper.open.mockReturnValue(tab);
    await page.getByText('Known').click();
    // This element has both an href and an attachment id; the href wins and the client is not
    // asked.
    await expect.poll(() => tab.location.href).toBe('https://files.example/plan.pdf');
    expect(getAttachmentUrl).not.toHaveBeenCalled();
  });

  it('shows what the form around it has not sent yet, in the native application too', async () => {
    for (const isNative of [false, true]) {
      const [tab, viewer] = [opened(), { show: vi.fn(async () => undefined) }];
      // The reset is needed for the second round, as the first has already created a component.
      // show() then adds its providers to the ones given here.
      TestBed.resetTestingModule().configureTestingModule({
        providers: [
          { provide: FileUploader, useValue: { getUrl: async (id: string) => `blob:${id}` } },
          { provide: LocalFileViewer, useValue: viewer },
        ],
      });
      const { wrapper, getAttachmentUrl } = show({ isNative });
      wrapper.open.mockReturnValue(tab);
      await page.getByText('Stored').click();
      // The viewer gets the address from the uploader and, as the name, the text of the element.
      await expect.poll(() => viewer.show.mock.calls).toEqual([['blob:file-1', 'Stored']]);
      // The tab is never led anywhere. In the browser it is closed once, in the native application
      // there is none to close.
      expect([tab.location.href, tab.close.mock.calls.length]).toEqual(['', isNative ? 0 : 1]);
      expect(getAttachmentUrl).not.toHaveBeenCalled();
    }
  });

  it('leaves the native application by the system browser', async () => {
    const { wrapper } = show({ isNative: true });
    await page.getByText('Stored').click();
    // The target '_system' makes the Cordova plugin hand the address to the system's browser
    // instead of showing it inside the application.
    expect(wrapper.cordova.InAppBrowser.open).toHaveBeenCalledWith(url, '_system');
  });
});
