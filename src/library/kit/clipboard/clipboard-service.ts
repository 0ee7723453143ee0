/*
 * Writes texts to the system clipboard and reads them back, with a toast for the outcome of a
 * write. A failed write is logged and not passed on, while a failed read rejects and is left to
 * the caller.
 */
import { Service, inject } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ToastService } from '../toast/toast.service';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';

export interface ClipboardOptions {
  /** Shows no message. On phones a failure is shown only when this is `false`. */
  silent?: boolean;
  /**
   * Replaces the translated default message, as does its counterpart for failures.
   */
  successFeedback?: string;
  failFeedback?: string;
}

/** Copies texts, and says so. */
@Service()
export class ClipboardService {
  private readonly window = inject(WindowWrapper);
  private readonly device = inject(DeviceService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  /**
   * Resolves after a failure too, so a caller cannot tell from the promise whether the text was
   * copied. Null, undefined and an empty text leave the clipboard as it is and show nothing.
   */
  async setText(text?: string | null, options: ClipboardOptions = {}): Promise<void> {
    if (!text) return;
    try {
      // Browsers offer no `clipboard` on insecure pages; the access then throws within the try and
      // counts as an ordinary failure.
      await this.window.navigator.clipboard.writeText(text);
    } catch (error) {
      console.error('ClipboardService.setText error', error);
      if (this.showsFailures(options)) {
        this.toasts.error(options.failFeedback ?? this.text(SharedTermsTK.ActionCopyFeedbackFail));
      }
      return;
    }
    if (options.silent !== true) {
      this.toasts.success(options.successFeedback ?? this.text(SharedTermsTK.ActionCopyFeedbackSuccess));
    }
  }

  getText(): Promise<string> {
    return this.window.navigator.clipboard.readText();
  }

  private showsFailures({ silent }: ClipboardOptions): boolean {
    const isPhone = this.device.isAndroid() || this.device.isIosMobile();
    return isPhone ? silent === false : silent !== true;
  }
}
