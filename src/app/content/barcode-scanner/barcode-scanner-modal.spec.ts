/*
 * Runs the scanner modal in a real browser with getUserMedia replaced by a promise that each test
 * settles itself. That lets a test choose whether the permission comes late or not at all, and
 * then look at what the modal returned and left behind.
 */
import { TestBed } from '@angular/core/testing';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { BarcodeScannerModal } from './barcode-scanner-modal';

let camera: PromiseWithResolvers<MediaStream>;

function open(): Promise<string | null | undefined> {
  // A new promise for each test, in place before the modal opens and asks for the camera.
  camera = Promise.withResolvers();
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockReturnValue(camera.promise);
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(ModalContainer);
  return TestBed.inject(ModalService).openFit(BarcodeScannerModal);
}

it('turns the camera off that is permitted after the scanner was closed', async () => {
  const code = open();
  await page.getByRole('button', { name: 'action_close' }).click();
  // A canvas yields a real MediaStream whose tracks can be stopped, with no device needed.
  const stream = document.createElement('canvas').captureStream();
  camera.resolve(stream);
  expect(await code).toBeUndefined();
  // Polled, because the tracks are stopped in a later step than the one that resolves the camera.
  await expect.poll(() => stream.getTracks().map(({ readyState }) => readyState)).toEqual(['ended']);
});

it('says so when there is no camera', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const code = open();
  camera.reject(new DOMException('Not here', 'NotFoundError'));
  expect(await code).toBeUndefined();
  expect(TestBed.inject(ToastService).toasts()).toHaveLength(1);
});
