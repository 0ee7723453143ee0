/*
 * Provides what surrounds a sign-in screen: the logo, the way back, the language choice and the
 * contact details. It holds little state of its own and reads the platform, the translations and
 * the shared `Sending`. The two dialogs are loaded when they are asked for, which keeps their code
 * out of the first download.
 */
import { Component, inject, input, resource, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { Versions } from '@app/core/config/versions';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { appendQuery } from '@app/core/session/authorization-url';
import { TranslationsService } from '@app/core/translations/translations-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { loadPressed } from '@library/foundation/load-late';
import { Icon } from '@library/kit/icon/icon';
import { LinkTarget } from '@library/kit/link-target/link-target';
import { ModalService } from '@library/kit/modal/modal.service';
import { Progress } from '@library/kit/progress/progress';
import { TranslatePipe } from '@ngx-translate/core';
import { Sending } from '../sending';

/** What every sign-in screen is drawn in; the screen's own content carries the attribute `content`. */
@Component({
  selector: 'kv-user-access-box',
  imports: [Icon, LinkTarget, Progress, RouterLink, TranslatePipe, Versions],
  templateUrl: './user-access-box.html',
  styleUrl: './user-access-box.css',
})
export class UserAccessBox {
  /**
   * Undefined where a screen has nothing to go back to.
   */
  readonly backButtonRoute = input<string>();

  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;
  protected readonly platform = inject(Config).korvane;
  /**
   * Shared with the screens, which register their own signals there; the box needs no link to the
   * screen that it surrounds.
   */
  protected readonly sending = inject(Sending);
  protected readonly translations = inject(TranslationsService);
  /** That of the tenant comes from the platform. */
  protected readonly isLogoLost = signal(false);
  protected readonly makerUrl = 'https://www.korvane.example';

  private readonly flags = inject(FeatureFlagService);
  private readonly modals = inject(ModalService);

  /** The flag is the tenant's, which may change while the box is open. */
  protected readonly offersLanguages = resource({
    // Wrapped in an object because a resource whose parameters are undefined stays idle. This way
    // the loader also runs while there are no settings yet.
    params: () => ({ settings: this.platform.tenantSettings }),
    // The number of languages is checked first; with a single one the flag is not asked for at
    // all.
    loader: async () =>
      this.translations.languages.length > 1 && (await this.flags.isEnabled('translations')),
  });

  /**
   * The product logo is requested with `h=100` in its query. Once it is marked as lost, the
   * application's own logo takes over, without that addition.
   */
  protected get logo(): string {
    const { ownLogo, productLogo } = this.platform;
    return this.isLogoLost() ? ownLogo : appendQuery(productLogo, 'h=100');
  }

  protected async showContactInfo(): Promise<void> {
    // Imported on demand; the dialog opens once its code has arrived.
    const { ContactInfoModal } = await loadPressed(() => import('../contact-info-modal/contact-info-modal'));
    // The settings are read after the import, so the dialog gets those in force when it opens.
    await this.modals.openFit(ContactInfoModal, { tenantSettings: this.platform.tenantSettings });
  }

  protected async chooseLanguage(): Promise<void> {
    const { ChangeLanguageModal } = await loadPressed(
      () => import('@app/core/translations/change-language-modal/change-language-modal'),
    );
    // Taken when the dialog opens: it receives the languages and the one in use at that moment.
    const { languages, currentLanguage: current } = this.translations;
    await this.modals.openFit(ChangeLanguageModal, { languages, current });
  }
}
