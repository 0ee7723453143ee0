import { Location } from '@angular/common';
import { Injector, Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { Client, ErrorType, endsSession, ensureKnError } from '@sdk';
import { Subject } from 'rxjs';
import { WindowProject } from '../context/window-project';
import { DialogsService } from '../dialogs-service';
import { ShellTK } from '../dictionaries/shell';
import { EditedDataService } from '../edited-data/edited-data-service';
import { ErrorService } from '../errors/error-service';
import { Restart } from '../restart/restart';
import { SavedUsersService } from './saved-users-service';
import { Session } from './session';
import { getOpeningUrl } from './sign-in-urls';
import { SsoService } from './sso-service';
import { Denial, UserAccessManager } from './user-access-manager';

export interface LogoutOptions extends Denial {
  /** Asks also when nothing would get lost. */
  askConfirmation?: boolean;
}

/** The ways in which a session ends: by its user, by the platform, or by another tab. */
@Service()
export class SessionEnd {
  /** Emits once for each sign-out, before anything is forgotten. */
  readonly logouts = new Subject<void>();

  private readonly client = inject(Client);
  private readonly window = inject(WindowProject);
  private readonly session = inject(Session);
  private readonly injector = inject(Injector);
  private readonly location = inject(Location);
  private readonly access = inject(UserAccessManager);
  private readonly sso = inject(SsoService);
  private readonly savedUsers = inject(SavedUsersService);
  private readonly editedData = inject(EditedDataService);
  private readonly errors = inject(ErrorService);
  private readonly dialogs = inject(DialogsService);
  private readonly modals = inject(ModalService);
  private readonly restart = inject(Restart);
  private readonly text = injectText();

  private pendingLogout?: Promise<boolean>;
  /** Rather than lose what is not saved. */
  private hasStayed = false;

  /** Asks first when something would get lost. Whoever asks for a sign-out while one is pending joins it. */
  logout(options: LogoutOptions = {}): Promise<boolean> {
    this.pendingLogout ??= this.signOut(options).finally(() => (this.pendingLogout = undefined));
    return this.pendingLogout;
  }

  /** For failures of the session's own requests. False when the platform only could not answer. */
  async endIfRefused(failure: unknown): Promise<boolean> {
    if (!endsSession(failure)) return false;
    const { message: error, type } = ensureKnError(failure);
    await (type === ErrorType.Unauthorized ? this.logoutUnknown() : this.end({ error }));
    return true;
  }

  /** For what is asked of the present project. Whoever may not open it any more finds the others by a new sign-in. */
  async endIfProjectRefused(failure: unknown): Promise<boolean> {
    const isForbidden = endsSession(failure) && ensureKnError(failure).type === ErrorType.Forbidden;
    if (!isForbidden) return this.endIfRefused(failure);
    const user = this.session.user.value;
    this.window.refuse();
    // The platform speaks of its own paths.
    const isOut = await this.end({ error: this.errors.forbiddenRequestErrorMessage });
    if (isOut) this.savedUsers.updateProject(user, undefined);
    return true;
  }

  /** For a user whom the platform knows no more: tells so, and the next sign-in leads back. */
  logoutUnknown(): Promise<boolean> {
    const grantedRedirectURL = getOpeningUrl(this.injector.get(Router));
    return this.end({ grantedRedirectURL, message: this.text(ShellTK.SessionEnded) });
  }

  /** Nobody has asked for it: whoever stays to finish first is left in peace until then. */
  private async end(denial: Denial): Promise<boolean> {
    // What another tab has ended is followed in time.
    if (this.editedData.edited ? this.hasStayed : !this.session.isCurrent) return false;
    const isOut = await this.logout(denial);
    if (!isOut) this.hasStayed = true;
    return isOut;
  }

  /** What another tab has ended or begun is not ours to end. */
  followOtherTab(): Promise<void> {
    return this.restart.atOnce(() => {
      if (this.session.user.value) {
        this.access.grantedRedirectURL = getOpeningUrl(this.injector.get(Router));
        this.location.replaceState('/');
      }
      if (!this.session.user.shared) this.access.leaveWord(this.text(ShellTK.SessionEnded));
    });
  }

  /** Nobody is signed in as soon as the call returns; its promise waits for the identity provider's part. */
  async clear(): Promise<void> {
    // The session forgets which provider it was.
    const provider = this.sso.logout();
    await Promise.all([this.session.end(), provider]);
  }

  private async signOut({ askConfirmation, ...denial }: LogoutOptions): Promise<boolean> {
    const { editedData } = this;
    // Without a token no save succeeds, and the one that was refused waits for us.
    if (editedData.edited && this.client.token) {
      await editedData.waitForSaves();
      // The screen that has saved leads elsewhere, which would dismiss the question.
      askConfirmation = editedData.edited;
    }
    // What is on its way ends with a session that nobody has asked to end.
    const wouldLose = askConfirmation ? editedData.holdsWork : editedData.edited;
    if (
      (wouldLose || askConfirmation) &&
      !(await this.confirmLogout(wouldLose, denial.message ?? denial.error))
    )
      return false;
    this.hasStayed = false;
    this.logouts.next();
    if (this.session.isCurrent) {
      // While it is known whose it is.
      this.access.grantedRedirectURL = denial.grantedRedirectURL;
      void this.clear();
      await this.access.deny(denial);
    } else {
      await this.followOtherTab();
    }
    return true;
  }

  private confirmLogout(wouldLose: boolean, reason?: string): Promise<boolean | undefined> {
    const message = this.text(wouldLose ? ShellTK.UnsavedChangesModalMessage : ShellTK.LogOutModalMessage);
    const question = {
      message: [reason, message].filter(Boolean).join('\n\n'),
      cancelLabel: this.text(SharedTermsTK.ActionCancel),
      confirmLabel: this.text(ShellTK.LogOutModalActionConfirm),
    };
    // Whoever stands before the lock may sign out there.
    const options = { lock: this.modals.isLocked() };
    if (wouldLose) return this.dialogs.confirmLoss(question, options);
    return this.modals.openConfirm({ title: this.text(ShellTK.LogOutModalTitle), ...question }, options);
  }
}
