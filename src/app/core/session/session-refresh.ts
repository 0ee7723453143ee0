/*
 * Brings the stored user and the open project up to date side by side, skipping whichever its
 * service already reports as fresh. Each half lets `SessionEnd` judge its failure and then throws
 * it on. `run` waits for both halves and turns what they throw into warnings.
 */
import { Service, inject } from '@angular/core';
import { Config } from '../config/app-config';
import { StoredContext } from '../context/stored-context';
import { TitleConfig } from '../shell/title-config';
import { Authentication } from './auth-service';
import { SessionEnd } from './session-end';
import { ProjectService } from './project-service';

/** Brings the user, the permissions and the project up to date, unless a sign-in has just done so. */
@Service()
export class SessionRefresh {
  private readonly auth = inject(Authentication);
  private readonly sessionEnd = inject(SessionEnd);
  private readonly config = inject(Config).korvane;
  private readonly context = inject(StoredContext);
  private readonly projects = inject(ProjectService);
  private readonly title = inject(TitleConfig);

  /** Never fails: what is stored serves without a network. A refused user is signed out. */
  async run(): Promise<void> {
    const { project } = this.context;
    // The stored name fills the title at once and stays there if the project can't be opened.
    if (project) this.title.appTitle = project.name;
    // With `Promise.all` the first failure would end the wait while the other half was still
    // running.
    const outcomes = await Promise.allSettled([this.refreshUser(), this.refreshProject()]);
    for (const outcome of outcomes) {
      if (outcome.status === 'rejected') console.warn('update user and project failed', outcome.reason);
    }
  }

  private async refreshUser(): Promise<void> {
    if (this.auth.isUpToDate) return;
    try {
      await this.auth.refreshUser();
    } catch (failure) {
      await this.sessionEnd.endIfRefused(failure);
      throw failure;
    }
  }

  private async refreshProject(): Promise<void> {
    if (this.projects.isUpToDate) return;
    try {
      const isCurrent = await this.projects.open(this.config.projectId);
      // The assertion relies on `open` having put the project into the context before it resolves
      // to true.
      if (isCurrent) this.title.appTitle = this.context.project!.name;
    } catch (failure) {
      await this.sessionEnd.endIfProjectRefused(failure);
      throw failure;
    }
  }
}
