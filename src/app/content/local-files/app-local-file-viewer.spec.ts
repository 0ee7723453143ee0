/*
 * Hands the viewer blob URLs of several types and compares what comes of each: a modal, a toast, a
 * saved file or an address opened outside. The device, the window and the file's origin are fakes,
 * while modals and toasts are read from the injected services.
 */
import { TestBed } from '@angular/core/testing';
import { startCore } from '@app/core/testing/start-core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { OfflineManager } from '../offline/offline-manager';
import { AppLocalFileViewer } from './app-local-file-viewer';

/**
 * The picture has to be a real one, because the viewer decodes it before it opens a modal. Some
 * browsers refuse to convert a canvas that never had a context.
 */
function drawPicture(): Promise<Blob> {
  const canvas = new OffscreenCanvas(1, 1);
  canvas.getContext('2d');
  return canvas.convertToBlob();
}

// A row may leave out the last two values, which then mean online and a known origin. The
// drawing's type begins with "image/" too, but its content "a" can't be decoded, so it is saved.
it.each([
  ['image/png', false, { modals: 1 }],
  ['image/png', true, { modals: 1 }],
  ['application/pdf', true, { modals: 1 }],
  ['image/vnd.dwg', false, { saved: ['list.csv'] }],
  ['text/csv', true, { opened: [['https://files.example/list.csv', '_system']] }],
  ['text/csv', true, { toasts: [ShellTK.ErrorCheckConnectivity] }, false],
  ['text/csv', true, { toasts: [ShellTK.ErrorFileWaits] }, true, ''],
])(
  'shows a file of the kind %s, in the native application: %s',
  async (type, isNative, expected, isOnline = true, origin = 'https://files.example/list.csv') => {
    const opened: string[][] = [];
    const open = (...call: string[]) => void opened.push(call);
    startCore({
      providers: [
        { provide: DeviceService, useValue: { isNative: () => isNative } },
        { provide: WindowWrapper, useValue: { cordova: { InAppBrowser: { open } } } },
        { provide: OfflineManager, useValue: { installed: { urls: { findOrigin: () => origin } } } },
      ],
    });
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline);
    const saved: string[] = [];
    // Needs a `function`, since `this` is the clicked link.
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      saved.push(this.download);
    });
    const content = type === 'image/png' ? await drawPicture() : 'a';
    const url = URL.createObjectURL(new Blob([content], { type }));
    await TestBed.inject(AppLocalFileViewer).show(url, 'list.csv');
    // A row names just its own effect; the spread over empty lists makes any further effect fail.
    expect({
      modals: TestBed.inject(ModalService).stack().length,
      toasts: TestBed.inject(ToastService)
        .toasts()
        .map(({ message }) => message),
      saved,
      opened,
    }).toEqual({ modals: 0, toasts: [], saved: [], opened: [], ...expected });
  },
);
