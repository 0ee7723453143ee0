/*
 * Resolves a click on the host to an address and shows what lies behind it. The address is the
 * host's own `href` or the answer to a lookup by id, which arrives later as a promise. A `blob:`
 * address goes to the viewer inside the application, a native device passes others to the system,
 * and a browser gets a new window. The last two share `whenKnown`, which waits for the address,
 * turns to the viewer after all if it proves local, and reports failures in a toast.
 */
import { Directive, ElementRef, Injector, inject, input } from '@angular/core';
import { AttachmentsClient, KnError } from '@sdk';
import { DeviceService } from '@library/foundation/device/device-service';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { LocalFileViewer } from '../link-target/local-file-viewer';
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
  /** Of the form around: it also knows the files that the platform has not received yet. */
  private readonly uploader = inject(FileUploader, { optional: true });
  private readonly injector = inject(Injector);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  protected open(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    const address = this.address();
    if (!address) return;
    // Only an `href` can be recognised as local here, since a lookup is still a promise;
    // `whenKnown` repeats the test once it has settled.
    if (typeof address === 'string' && isLocal(address)) void this.showLocal(address);
    else if (this.device.isNative()) {
      void this.whenKnown(address, (url) => this.window.cordova?.InAppBrowser?.open(url, '_system'));
    } else {
      this.openWindow(address);
    }
  }

  /** Opens the window within the click, since browsers refuse those that come later. */
  private openWindow(address: string | Promise<string>): void {
    // Blank at first because the address may still be pending. A blocked window gives null, and
    // then showing and closing do nothing.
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
      // Takes a plain string as well as a promise, so both kinds of address run the same way and a
      // rejected lookup ends in the catch below.
      const url = await address;
      if (!isLocal(url)) return show(url);
      giveUp?.();
      await this.showLocal(url);
    } catch (error) {
      // Without this the blank window would stay behind. It may run a second time when the viewer
      // fails, which does no harm to a closed window.
      giveUp?.();
      const generic = () => this.text(SharedTermsTK.ErrorGenericMessage);
      this.toasts.error(error instanceof KnError ? error.message : generic());
    }
  }

  private showLocal(url: string): Promise<void> {
    return this.injector.get(LocalFileViewer).show(url, this.host.textContent.trim());
  }

  private address(): string | Promise<string> | undefined {
    const own = this.host.getAttribute('href');
    if (own) return own;
    const id = this.attachmentLink();
    if (!id) return undefined;
    if (!this.attachments) console.warn('AttachmentsClient not provided');
    return this.attachments ? this.find(id, this.attachments) : undefined;
  }

  private async find(id: string, attachments: AttachmentsClient): Promise<string> {
    // A missing uploader, one without `getUrl`, or an answer of null or undefined leads on to the
    // client. A rejection of the uploader does not: it ends the lookup and reaches the user as a
    // toast.
    return (await this.uploader?.getUrl?.(id)) ?? attachments.getAttachmentUrl(id);
  }
}

const isLocal = (url: string) => url.startsWith('blob:');
