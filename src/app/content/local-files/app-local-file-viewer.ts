import { Service, inject } from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { ErrorService } from '@app/core/errors/error-service';
import { DeviceService } from '@library/foundation/device/device-service';
import { PageLife } from '@library/foundation/device/page-life';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { LocalFileViewer, saveLocalFile } from '@library/kit/link-target/local-file-viewer';
import { ContentModal } from '@library/kit/modal/content-modal/content-modal';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { OfflineManager } from '../offline/offline-manager';

/**
 * Documents and pictures open over the page. Others are for other applications, which the browser hands them to; the
 * native application can't, and leads to where the platform has them.
 */
@Service()
export class AppLocalFileViewer implements LocalFileViewer {
  private readonly device = inject(DeviceService);
  private readonly errors = inject(ErrorService);
  private readonly modals = inject(ModalService);
  private readonly offline = inject(OfflineManager);
  private readonly text = injectText();
  private readonly toasts = inject(ToastService);
  private readonly window = inject(WindowWrapper);

  async show(url: string, name: string): Promise<void> {
    const { type } = await (await fetch(url)).blob();
    if (type === 'application/pdf') await this.read(url, name);
    else if (type.startsWith('image/') && (await isDrawn(url)))
      void this.modals.openFit(ContentModal, { imageUrl: url, imageAlt: name });
    else if (!this.device.isNative()) await saveLocalFile(url, name);
    else this.leave(this.offline.installed.urls.findOrigin(url));
  }

  private async read(url: string, title: string): Promise<void> {
    const { PdfViewerModal } = await import('../pdf/pdf-link/pdf-viewer-modal');
    void this.modals.openLarge(PdfViewerModal, { id: title, url, title });
  }

  /** Only what waits for its form lies nowhere else. */
  private leave(address?: string): void {
    if (!address) this.toasts.error(this.text(ShellTK.ErrorFileWaits));
    else if (PageLife.hasNetwork) this.window.cordova?.InAppBrowser?.open(address, '_system');
    else this.toasts.error(this.errors.connectionErrorMessage);
  }
}

/** Some browsers draw photos of phones and scans, and none draws the plan of a building. */
const isDrawn = (url: string): Promise<boolean> => {
  const picture = new Image();
  picture.src = url;
  return picture.decode().then(
    () => true,
    () => false,
  );
};
