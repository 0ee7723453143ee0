import { Service, inject } from '@angular/core';
import { TenantClient } from '@sdk';
import { Config } from '../config/app-config';
import { StoredContext } from '../context/stored-context';
import { Epoch } from '../epoch';
import { TitleConfig } from '../shell/title-config';
import { Authentication } from './auth-service';

/** Brings the user, the permissions and the project up to date. */
@Service()
export class SessionRefresh {
  private readonly auth = inject(Authentication);
  private readonly config = inject(Config).korvane;
  private readonly context = inject(StoredContext);
  private readonly tenant = inject(TenantClient);
  private readonly title = inject(TitleConfig);
  private readonly epoch = inject(Epoch);

  /** Never fails: what is stored serves without a network. A refused user is signed out. */
  async run(): Promise<void> {
    const { project } = this.context;
    if (project) this.title.appTitle = project.name;
    try {
      if (await this.refreshUser()) await this.refreshProject();
    } catch (error) {
      console.warn('update user and project failed', error);
    }
  }

  private async refreshUser(): Promise<boolean> {
    try {
      return await this.auth.refreshUser();
    } catch (failure) {
      await this.auth.endIfRefused(failure);
      throw failure;
    }
  }

  private async refreshProject(): Promise<void> {
    const isCurrent = this.epoch.begin();
    const project = await this.tenant.getProject(this.config.projectId);
    if (!isCurrent()) return;
    this.context.project = project;
    this.title.appTitle = project.name;
  }
}
