/*
 * Switches between published content and the preview, and keeps the stored mode, the frame and the
 * installed content in step. At the start it either reports the mode to the shell or resets a
 * preview the user may not see and restarts. A change goes through a question, then the trial of
 * the new mode, and only then a restart; if the trial fails, the former mode is put back.
 */
import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { StoredContext } from '@app/core/context/stored-context';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Environment } from '@app/core/environment';
import { Restart } from '@app/core/restart/restart';
import { Authentication } from '@app/core/session/auth-service';
import { ShellMode, ShellService } from '@app/core/shell/shell-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ModalService } from '@library/kit/modal/modal.service';
import { ContentUpdates } from '../updates/content-updates';

/** Shows content that is not published yet to those who may see it. */
@Service()
export class PreviewMode {
  private readonly auth = inject(Authentication);
  private readonly config = inject(Config).korvane;
  private readonly context = inject(StoredContext);
  private readonly modals = inject(ModalService);
  private readonly restart = inject(Restart);
  private readonly shell = inject(ShellService);
  private readonly text = injectText();
  private readonly updates = inject(ContentUpdates);
  private readonly editedData = inject(EditedDataService);
  /**
   * Any value set by the build, false included, fixes the mode and takes the choice from the user.
   */
  private readonly isFixed = inject(Environment).korvane.preview !== undefined;

  /** The user may choose. */
  get isAvailable(): boolean {
    return !this.isFixed && this.auth.canAccessPreview;
  }

  get isOn(): boolean {
    return this.context.preview;
  }

  /** Tells the frame, and takes a user who may no longer preview back to what is published. */
  start(): void {
    // A fixed mode is not available either, so without the first condition a build fixed to
    // preview would be reset and restarted here.
    if (!this.isFixed && this.isOn && !this.isAvailable) {
      this.context.preview = false;
      return void this.restart.atOnce();
    }
    this.shell.mode = this.isOn ? ShellMode.Preview : ShellMode.Stable;
  }

  async toggle(): Promise<void> {
    // Asks about the mode to go to, not the one that is on.
    const question = this.isOn
      ? VeldraTK.SettingsModalChangeModeProductionMessage
      : VeldraTK.SettingsModalChangeModePreviewMessage;
    const warning = (await this.editedData.wouldLose())
      ? `?<br>\n${this.text(ShellTK.UnsavedChangesModalMessage)}`
      : '';
    const isConfirmed = await this.modals.openConfirm({
      title: this.text(VeldraTK.SettingsModalChangeModeTitle),
      message: this.text(question) + warning,
    });
    // The order matters: hasContent already changes the stored mode, so it must not run before the
    // user has agreed.
    if (isConfirmed && (await this.hasContent())) void this.restart.atOnce();
  }

  /** Goes over to the other mode; where its content can't be installed on the device, everything stays as it was. */
  private async hasContent(): Promise<boolean> {
    const former = this.context.preview;
    // Set before the checks, so that they run with the new mode in place.
    this.context.preview = !former;
    try {
      if (!this.context.isPreviewKept) throw new Error('The device is full');
      // Without offline content there is nothing to install. An installation that gives false
      // raises no message here and falls through to the reset below, while one that throws is
      // logged and reported.
      if (!this.config.offline || (await this.updates.install())) return true;
    } catch (error) {
      console.error('PreviewMode: the content cannot be installed', error);
      const message = former
        ? VeldraTK.SettingsModalChangeProductionFailMessage
        : VeldraTK.SettingsModalChangePreviewFailMessage;
      // Not awaited, so the former mode is back before the user has closed the message.
      void this.modals.openAlert({
        title: this.text(SharedTermsTK.ErrorUnknown),
        message: this.text(message),
      });
    }
    this.context.preview = former;
    return false;
  }
}
