/*
 * Backs the settings screen, handing its template the injected services, dictionaries and route
 * arrays. As long as the component lives, it follows content updates and the presses that toggle
 * the preview mode. A content update runs as a chain of confirmation, installation and restart,
 * and each step needs the one before it to succeed. The language list comes from the current
 * project and feeds the dialog that changes the language.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { Versions } from '@app/core/config/versions';
import { StoredContext } from '@app/core/context/stored-context';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Permissions } from '@app/core/permissions/permissions';
import { getMePath } from '@app/core/permissions/resource-paths';
import { Restart } from '@app/core/restart/restart';
import {
  offlineFormsSegment,
  projectsSegment,
  signInSegment,
  userProfileSegment,
} from '@app/core/route-segments';
import { Authentication } from '@app/core/session/auth-service';
import { ShellService } from '@app/core/shell/shell-service';
import { TranslationsService } from '@app/core/translations/translations-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FeatureFlag } from '@library/foundation/feature-flag';
import { loadPressed } from '@library/foundation/load-late';
import { Icon } from '@library/kit/icon/icon';
import { LinkTarget } from '@library/kit/link-target/link-target';
import { ModalService } from '@library/kit/modal/modal.service';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionAction } from '@sdk';
import { exhaustMap } from 'rxjs';
import { StoredFormsCounter } from '../offline-forms/stored-forms-counter';
import { ContentUpdates } from '../updates/content-updates';
import { PreviewMode } from './preview-mode';

/** How the user works: in which project, language and version, and until when. */
@Component({
  selector: 'kv-settings',
  imports: [FeatureFlag, Icon, LinkTarget, RouterLink, TranslatePipe, Versions],
  templateUrl: './settings.html',
  styleUrl: './settings.css',
})
export class Settings {
  /**
   * A template reaches only members of its class, so the imported dictionaries are repeated as
   * fields.
   */
  protected readonly shellTK = ShellTK;
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;
  /**
   * The leading slash makes each of these links absolute, so they work wherever the screen is
   * mounted.
   */
  protected readonly projectsRoute = ['/', signInSegment, projectsSegment];
  protected readonly offlineFormsRoute = ['/', offlineFormsSegment];
  protected readonly profileRoute = ['/', userProfileSegment];

  protected readonly config = inject(Config);
  protected readonly context = inject(StoredContext);
  protected readonly auth = inject(Authentication);
  protected readonly preview = inject(PreviewMode);
  protected readonly restart = inject(Restart);
  protected readonly shell = inject(ShellService);
  protected readonly translations = inject(TranslationsService);
  protected readonly storedForms = inject(StoredFormsCounter);
  protected readonly updates = inject(ContentUpdates);
  private readonly permissions = inject(Permissions);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();

  /**
   * Without an argument, takeUntilDestroyed finds the component through the injection context.
   * Moved into a later method, these calls would throw.
   */
  constructor() {
    this.preview.start();
    // Checks at once and then every 90 seconds until the screen goes. Failed checks are swallowed
    // inside follow, so no error handler is needed here.
    this.updates.follow().pipe(takeUntilDestroyed()).subscribe();
    // Pressed again before its question is answered, the change stays one.
    const changes = this.shell.toggleMode.pipe(exhaustMap(() => this.preview.toggle()));
    changes.pipe(takeUntilDestroyed()).subscribe();
  }

  /**
   * Without a project the list is empty rather than undefined, so the language dialog gets an
   * array in either case.
   */
  protected get languages(): string[] {
    const { project } = this.context;
    return project ? this.translations.availableProjectLanguages(project) : [];
  }

  /** Who is signed in, unless the build or the platform keeps profiles to itself. */
  protected get userName(): string | undefined {
    const user = this.auth.userInfo;
    const mayRead = this.permissions.may(PermissionAction.Read, getMePath());
    if (!user || !mayRead || this.config.flags['hideMyProfile']) return undefined;
    // Dropping empty parts before joining avoids stray spaces: a first name alone gives just that
    // name. With neither part the join yields an empty string, and the username takes over.
    return [user.firstName, user.lastName].filter(Boolean).join(' ') || user.username;
  }

  /** The new version shows when the application has started anew. */
  protected async update({ name: version }: { name: string }): Promise<void> {
    const isConfirmed = await this.modals.openConfirm({
      title: this.text(VeldraTK.SettingsModalUpdateVersionTitle),
      message: this.text(VeldraTK.SettingsModalUpdateVersionMessage, { version }),
    });
    // Declining skips the installation, and install gives false when the user gives up after a
    // failure. In both cases the running application stays as it is.
    if (isConfirmed && (await this.updates.install())) await this.restart.forUser();
  }

  protected async chooseLanguage(): Promise<void> {
    // The dialog's code is imported on the press, so opening the settings does not have to load
    // it.
    const { ChangeLanguageModal } = await loadPressed(
      () => import('@app/core/translations/change-language-modal/change-language-modal'),
    );
    // The getter is read once here, so the dialog works with the languages as they were when it
    // opened.
    const { languages, translations } = this;
    await this.modals.openFit(ChangeLanguageModal, { languages, current: translations.currentLanguage });
  }
}
