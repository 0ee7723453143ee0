import { Directive, ElementRef, inject, input } from '@angular/core';
import { AttachmentsClient, KnError } from '@sdk';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Pressable } from '../pressable/pressable';
import { ToastService } from '../toast/toast.service';

/** Opens a file of a form record outside the application; its value is the file's id. An address of the host's own goes first. */
@Directive({
  selector: '[attachmentLink]',
  hostDirectives: [Pressable],
  host: { '(click)': 'open($event)' },
})
export class AttachmentLink {
  readonly attachmentLink = input<string | null>();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly window = inject(WindowWrapper);
  private readonly device = inject(DeviceService);
  private readonly attachments = inject(AttachmentsClient, { optional: true });
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  protected open(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    const address = this.address();
    if (!address) return;
    if (this.device.isNative()) {
      void this.whenKnown(address, (url) => this.window.cordova?.InAppBrowser?.open(url, '_system'));
    } else {
      this.openWindow(address);
    }
  }

  /** Opens the window within the click, since browsers refuse those that come later. */
  private openWindow(address: string | Promise<string>): void {
    const opened = this.window.open('', '_blank');
    // The page behind the address has no business with ours.
    if (opened) opened.opener = null;
    const show = (url: string) => opened && (opened.location.href = url);
    void this.whenKnown(address, show, () => opened?.close());
  }

  private async whenKnown(
    address: string | Promise<string>,
    show: (url: string) => void,
    giveUp?: () => void,
  ): Promise<void> {
    try {
      show(await address);
    } catch (error) {
      giveUp?.();
      const generic = () => this.text(SharedTermsTK.ErrorGenericMessage);
      this.toasts.error(error instanceof KnError ? error.message : generic());
    }
  }

  private address(): string | Promise<string> | undefined {
    const own = this.host.getAttribute('href');
    if (own) return own;
    const id = this.attachmentLink();
    if (!id) return undefined;
    if (!this.attachments) console.warn('AttachmentsClient not provided');
    return this.attachments?.getAttachmentUrl(id);
  }
}
