/*
 * Shows the projects allowed to the user and opens the chosen one. `begin` prepares the screen, at
 * creation and after a retry: it reports an empty list, fills in the remembered project and
 * submits at once if the route names one. `submit` opens the project, remembers it and then grants
 * access. Without projects the same form retries instead. Both ways share `busy`, and their errors
 * appear through `UserAccessManager`.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { StoredContext } from '@app/core/context/stored-context';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { Authentication } from '@app/core/session/auth-service';
import { ProjectService } from '@app/core/session/project-service';
import { SavedUsersService } from '@app/core/session/saved-users-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { KnControl } from '@library/controls/kn-control';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { Select } from '@library/inputs/select/select';
import { TranslatePipe } from '@ngx-translate/core';
import { KnRequestError, ProjectInfo, isAbortError } from '@sdk';
import { injectSending } from '../sending';

/** Lets the user choose among several projects, with which the sign-in ends. */
@Component({
  selector: 'kv-select-project',
  imports: [Autofocus, Select, TranslatePipe],
  template: `
    <h1>{{ tenantName }}</h1>
    <form novalidate (submit)="$event.preventDefault(); projects.length ? submit() : retry()">
      @if (projects.length) {
        <kn-select
          knAutofocus
          name="project"
          valueProperty="id"
          [label]="veldraTK.ProjectLabel | translate"
          [placeholder]="veldraTK.SelectProjectPlaceholder | translate"
          [options]="projects"
          [control]="project"
        />
      }
      <button class="kn-button" [disabled]="busy()">
        {{ (projects.length ? sharedTK.ActionGo : sharedTK.ActionRetry) | translate }}
      </button>
      <button type="button" class="kn-button tertiary" (click)="logout()">
        {{ sharedTK.ActionLogout | translate }}
      </button>
    </form>
  `,
  styleUrl: '../screen.css',
})
export class SelectProject {
  protected readonly sharedTK = SharedTermsTK;
  protected readonly veldraTK = VeldraTK;
  /**
   * Created in the constructor, because its message needs `text`, which is set only after this
   * field.
   */
  protected readonly project: KnControl<string>;
  protected readonly busy = injectSending();
  protected readonly tenantName = inject(Config).korvane.tenantSettings?.name;

  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly context = inject(StoredContext);
  private readonly errors = inject(ErrorService);
  private readonly opener = inject(ProjectService);
  private readonly route = inject(ActivatedRoute);
  private readonly savedUsers = inject(SavedUsersService);
  private readonly text = injectText();

  constructor() {
    const message = this.text(VeldraTK.SelectProjectErrorProjectRequired);
    this.project = new KnControl(ValidatorFunctions.required(message));
    // Has to come last: it uses the control and may submit it immediately.
    this.begin();
  }

  protected get projects(): ProjectInfo[] {
    // Read anew each time, so a list replaced during a retry shows without being copied here.
    return this.auth.allowedProjects;
  }

  /** The platform was busy, perhaps. */
  protected async retry(): Promise<void> {
    this.busy.set(true);
    const stays = await this.access.retry();
    // Released before `begin`, which may submit for a link; `submit` would return at once while
    // `busy` is set.
    this.busy.set(false);
    if (stays) this.begin();
  }

  protected async submit(): Promise<void> {
    this.access.showError(null);
    this.project.setSubmitted();
    // Covers calls from `begin` as well, which pass no button that could be disabled.
    if (this.project.invalid || this.busy()) return;
    const id = this.project.value!;
    this.busy.set(true);
    try {
      // The way back to where the user works needs no network.
      const isOpen = id === this.context.project?.id || (await this.opener.open(id));
      // Opening can also end with false instead of an error; then the choice is neither remembered
      // nor granted.
      if (!isOpen) return;
      this.savedUsers.updateProject(this.auth.userInfo, id);
      this.access.grant();
    } catch (failure) {
      // An aborted request is no failure to the user and leaves no message.
      if (!isAbortError(failure)) this.access.showError(this.errors.createLoadError('project', failure));
    } finally {
      this.busy.set(false);
    }
  }

  protected logout(): void {
    void this.auth.logout();
  }

  private begin(): void {
    this.showMissingProjects();
    const { params, queryParams } = this.route.snapshot;
    // Only the exact text "false" prevents this; a missing parameter or "0" still fills in the
    // project. It runs before the link is read, so a project named there replaces the remembered
    // one.
    if (queryParams['autofill'] !== 'false') this.fillIn(this.savedUsers.userProject(this.auth.userInfo));
    // A link from outside has led here.
    if (params['projectId']) {
      // With "depot" remembered and "harbour" in the link, "harbour" is submitted. Unlike the
      // remembered id it is not looked up in the list, so opening it decides.
      this.project.setValue(params['projectId']);
      void this.submit();
    }
  }

  private fillIn(id: string | undefined): void {
    // A remembered project that is no longer allowed is passed over, and so is undefined; the
    // selection then stays as it is.
    if (this.projects.some((project) => project.id === id)) this.project.setValue(id);
  }

  /** The reason why the list could not be fetched says more. */
  private showMissingProjects(): void {
    // Speaks up only if the list is empty and no other error is on display.
    if (this.projects.length || this.access.errorEvent.value) return;
    const message = this.text(VeldraTK.SelectProjectErrorNoProjects);
    this.access.showError(new KnRequestError(message));
  }
}
