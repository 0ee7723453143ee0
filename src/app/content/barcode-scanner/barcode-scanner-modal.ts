/*
 * Runs one scan for the life of the modal. After the first render the camera and the reader are
 * fetched side by side; then single frames are drawn from the video and read until one holds a
 * text. One abort signal, raised on destruction, ties it together: it turns the camera off and
 * ends the loop. The modal closes with the text, or with nothing when the camera or the reader
 * fails.
 */
import { Component, DestroyRef, ElementRef, afterNextRender, inject, signal, viewChild } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { Spinner } from '@library/kit/spinner/spinner';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslatePipe } from '@ngx-translate/core';
import { openCamera } from './camera';

/**
 * Milliseconds between the end of one reading and the next frame, so that decoding does not keep
 * the device busy all the time.
 */
const pause = 800;

/** Looks through the camera until it sees a barcode, and closes with its text. */
@Component({
  selector: 'kh-barcode-scanner-modal',
  imports: [Autofocus, CloseButton, Spinner, TranslatePipe],
  template: `
    <header class="kn-app-bar">
      <kn-close-button knAutofocus />
      <h2>{{ keys.ScanBarcodeLabel | translate }}</h2>
    </header>
    @if (loading()) {
      <kn-spinner />
    }
    <video #picture [hidden]="loading()" playsinline muted></video>
  `,
  styleUrl: './barcode-scanner-modal.css',
  host: { class: 'kn-form-card' },
})
export class BarcodeScannerModal extends Modal<void, string | null> {
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly picture = viewChild.required<ElementRef<HTMLVideoElement>>('picture');
  private readonly closing = new AbortController();

  protected readonly keys = CommonTK;
  protected readonly loading = signal(true);

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => this.closing.abort());
    // The video element exists only after rendering; a required viewChild read earlier would
    // throw.
    afterNextRender(() => void this.scan(this.picture().nativeElement));
  }

  private async scan(video: HTMLVideoElement): Promise<void> {
    const { signal } = this.closing;
    // The import starts before the camera is asked for, so it loads while the user answers the
    // prompt.
    const reader = import('./read-barcode');
    try {
      // If the import fails first, the camera request goes on by itself; the signal passed to it
      // still stops a stream that arrives after closing.
      const [stream, { loadReader }] = await Promise.all([openCamera(signal), reader]);
      await loadReader();
      video.srcObject = stream;
      await video.play();
    } catch (error) {
      // Once the modal is gone, a failure concerns nobody: play() for instance rejects when its
      // video is taken away.
      if (!signal.aborted) this.giveUp(error);
      return;
    }
    this.loading.set(false);
    const { readBarcode } = await reader;
    // The size is only a start; takeFrame sets it to that of the picture, and the one canvas
    // serves every frame.
    const surface = new OffscreenCanvas(1, 1);
    while (!signal.aborted) {
      const frame = takeFrame(video, surface);
      const text = frame && (await readBarcode(frame));
      // The modal may have been closed during the reading, and must not be closed a second time
      // with a result.
      if (signal.aborted) return;
      if (text) return this.runtime.close(text);
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }

  private giveUp(error: unknown): void {
    console.warn('BarcodeScannerModal: no camera or no reader', error);
    this.toasts.error(this.text(SharedTermsTK.Error));
    this.runtime.close();
  }
}

/** Nothing while there is no picture yet. */
function takeFrame(video: HTMLVideoElement, surface: OffscreenCanvas): ImageData | undefined {
  const { videoWidth: width, videoHeight: height } = video;
  // A video reports 0 by 0 until its metadata is there, and getImageData throws for a width or
  // height of 0.
  if (!width || !height) return undefined;
  // Setting the size also empties the canvas. A picture of 1280 by 720 gives 1280 × 720 × 4 =
  // 3,686,400 bytes of pixels.
  Object.assign(surface, { width, height });
  // The hint lets the browser keep the canvas in main memory, where reading pixels back is
  // cheaper.
  const drawing = surface.getContext('2d', { willReadFrequently: true });
  if (!drawing) throw new Error('No Canvas');
  drawing.drawImage(video, 0, 0);
  return drawing.getImageData(0, 0, width, height);
}
