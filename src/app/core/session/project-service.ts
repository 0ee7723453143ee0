import { Service, inject } from '@angular/core';
import { TenantClient } from '@sdk';
import { StoredContext } from '../context/stored-context';
import { AheadAnswer } from '../ahead-answer';
import { Epoch } from '../epoch';
import { JustNow } from '../just-now';

/** Knows the projects to choose from, and opens the chosen one. */
@Service()
export class ProjectService {
  private readonly tenant = inject(TenantClient);
  private readonly context = inject(StoredContext);
  private readonly epoch = inject(Epoch);
  private readonly opened = new JustNow();

  /** The projects that the platform offers the user. */
  readonly offered = new AheadAnswer(this.epoch, () => this.tenant.getProjects());

  /** The platform has only just told what it knows of the project. */
  get isUpToDate(): boolean {
    return this.opened.isTrue;
  }

  /** False when the user signed out, or chose another project, before the platform answered. */
  async open(id: string): Promise<boolean> {
    const isCurrent = this.epoch.begin();
    const project = await this.tenant.getProject(id);
    if (!isCurrent()) return false;
    this.context.project = project;
    this.opened.begin();
    return true;
  }
}
