import { Service, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { OfflineManager } from '@app/content/offline/offline-manager';
import { Config } from '@app/core/config/app-config';
import { toTenantName } from '@app/core/config/tenant-name';
import { StoredContext } from '@app/core/context/stored-context';
import { DialogsService } from '@app/core/dialogs-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { ProjectService } from '@app/core/session/project-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { injectMessage, injectText } from '@library/foundation/dictionaries/inject-text';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { KnError, ProjectInfo, TenantClient, isAbortError, judgeFailure } from '@sdk';
import { filter } from 'rxjs';
import { ConfirmExtendedModal } from '../confirm-extended/confirm-extended-modal';

/** Asks before a link takes the user to another company or project, and gives up nothing for one out of reach. */
@Service()
export class ExternalLinkService {
  private readonly auth = inject(Authentication);
  private readonly context = inject(StoredContext);
  private readonly dialogs = inject(DialogsService);
  private readonly errors = inject(ErrorService);
  private readonly modals = inject(ModalService);
  private readonly offline = inject(OfflineManager);
  private readonly platform = inject(Config).korvane;
  private readonly projects = inject(ProjectService);
  private readonly editedData = inject(EditedDataService);
  private readonly router = inject(Router);
  private readonly settings = inject(TenantSettingsService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly message = injectMessage();

  /** Where the build names the company or the project, no link leads to others. */
  async refuseClosed(tenant: string, projectId: string): Promise<void> {
    const isOwn = tenant === toTenantName(this.platform.tenant);
    if (this.platform.isTenantFixed && !isOwn) {
      const message = this.message(VeldraTK.ExternalGuardModalFixedTenantMessage, { name: tenant });
      await this.refuse(VeldraTK.ExternalGuardModalWrongTenantTitle, message);
    }
    if (!this.context.isOpenHere(projectId)) {
      const message = this.text(VeldraTK.ExternalGuardModalFixedProjectMessage);
      await this.refuse(VeldraTK.ExternalGuardModalWrongProjectTitle, message);
    }
  }

  /** False when the user agrees to leave the present company for that of a link. */
  async validateTenant(tenant: string): Promise<boolean> {
    if (tenant === toTenantName(this.platform.tenant)) return true;
    await this.confirm(
      VeldraTK.ExternalGuardModalWrongTenantTitle,
      VeldraTK.ExternalGuardModalWrongTenantMessage,
      tenant,
    );
    // Without it, nobody could sign in again.
    await this.insistOn(() => new TenantClient(this.settings.connectTo(tenant)).getSettings());
    return false;
  }

  /** False when the user agrees to leave the present project for that of a link. */
  async validateProject(projectId: string): Promise<boolean> {
    if (this.context.project?.id === projectId) return true;
    const name = (await this.findProject(projectId))?.name ?? projectId;
    const title = VeldraTK.ExternalGuardModalWrongProjectTitle;
    await this.confirm(title, VeldraTK.ExternalGuardModalWrongProjectMessage, name);
    return false;
  }

  async selectProject(projectId: string): Promise<void> {
    const allowed = await this.findProject(projectId);
    if (!allowed) throw new KnError('Invalid Project');
    const project = await this.insistOn(() => this.projects.read(projectId));
    // Before anything changes: whoever stays goes on in the present project.
    if ((await this.editedData.wouldLose()) && !(await this.dialogs.confirmLeaveWithoutSaving())) {
      throw new KnError('User Cancelled');
    }
    this.context.project = project;
    this.offline.projectChanged();
  }

  /**
   * Links also lead to projects that have been opened to the user since the sign-in. Gives nothing while nobody can
   * tell, and refuses what the user may not open.
   */
  private async findProject(id: string): Promise<ProjectInfo | undefined> {
    const find = () => this.auth.allowedProjects.find((project) => project.id === id);
    if (find()) return find();
    try {
      await this.auth.fetchProjects();
    } catch {
      return undefined;
    }
    const project = find();
    if (project) return project;
    this.toasts.error(this.errors.createNotFoundError('project').message);
    throw new KnError('Invalid Project');
  }

  private async insistOn<T>(ask: () => Promise<T>): Promise<T> {
    try {
      return await ask();
    } catch (failure) {
      if (isAbortError(failure) || judgeFailure(failure) === 'refused') throw failure;
      if (!(await this.dialogs.confirmRetry())) throw new KnError('User Cancelled');
      return this.insistOn(ask);
    }
  }

  private async refuse(title: string, message: string): Promise<never> {
    await this.modals.openAlert({ title: this.text(title), message });
    throw new KnError('User Cancelled');
  }

  private async confirm(title: string, message: string, name: string): Promise<void> {
    const data = { title: this.text(title), content: this.message(message, { name }) };
    const answer = this.modals.openFit(ConfirmExtendedModal, data);
    // Whoever goes elsewhere, or follows another link, has answered.
    const others = this.router.events.pipe(filter((event) => event instanceof NavigationStart));
    const elsewhere = others.subscribe(() => this.withdraw());
    const isConfirmed = await answer;
    elsewhere.unsubscribe();
    if (!isConfirmed) throw new KnError('User Cancelled');
  }

  private withdraw(): void {
    const question = this.modals.stack().find(({ type }) => type === ConfirmExtendedModal);
    if (question) this.modals.close(question);
  }
}
