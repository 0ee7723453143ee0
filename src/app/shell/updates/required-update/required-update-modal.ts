/*
 * Tells the user that an update is required and offers the ways out that fit the platform. A
 * browser gets a button that restarts the application, a native application a link to the store if
 * the tenant has one. A link to the website is added when the tenant provides it. AppUpdateService
 * opens the modal locked, with the tenant's application info as its data.
 */
import { Component, inject } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Restart } from '@app/core/restart/restart';
import { DeviceService } from '@library/foundation/device/device-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { Modal } from '@library/kit/modal/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { TenantAppInfo } from '@sdk';

/** Stands in the way until the application has been updated. In a browser a reload does that: the new build is there. */
@Component({
  selector: 'kv-required-update-modal',
  imports: [MarkdownRenderer, TranslatePipe],
  template: `
    <header class="kn-app-bar flat">
      <h2>{{ veldraTK.UpdateRequiredTitle | translate }}</h2>
    </header>
    <section
      [markdownRenderer]="veldraTK.UpdateRequiredMessage | translate: { version: data.latestVersion }"
    ></section>
    <footer>
      @if (data.webLink) {
        <a class="kn-button secondary" [href]="data.webLink">{{
          veldraTK.UpdateUseWebsiteLabel | translate
        }}</a>
      }
      @if (isInBrowser) {
        <button type="button" class="kn-button" (click)="restart.forUser()">
          {{ sharedTK.UpdateLabel | translate }}
        </button>
      } @else if (data.appStoreLink) {
        <a class="kn-button" [href]="data.appStoreLink">{{ sharedTK.UpdateLabel | translate }}</a>
      }
    </footer>
  `,
  styleUrl: './required-update-modal.css',
  host: { class: 'kn-form-card' },
})
export class RequiredUpdateModal extends Modal<TenantAppInfo> {
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;
  /**
   * Decides between the restart button and the store link. It is read once, as the platform does
   * not change while the modal is open.
   */
  protected readonly isInBrowser = !inject(DeviceService).isNative();

  /**
   * Not private, since the template calls it directly.
   */
  protected readonly restart = inject(Restart);
}
