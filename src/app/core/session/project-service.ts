import { Service, inject } from '@angular/core';
import { Client, ContentClient, PublishedContent, StructureNode, TenantClient } from '@sdk';
import { StoredContext } from '../context/stored-context';
import { AheadAnswer } from '../ahead-answer';
import { Epoch } from '../epoch';
import { JustNow } from '../just-now';
import { Session } from './session';

/** Knows the projects to choose from, and opens the chosen one. */
@Service()
export class ProjectService {
  private readonly tenant = inject(TenantClient);
  private readonly context = inject(StoredContext);
  private readonly epoch = inject(Epoch);
  private readonly client = inject(Client);
  private readonly content = inject(PublishedContent);
  private readonly session = inject(Session);
  private readonly opened = new JustNow();

  /** The projects that the platform offers the user. */
  readonly offered = new AheadAnswer(this.epoch, () => this.tenant.getProjects());
  /** The navigation that the project publishes. */
  readonly structure = new AheadAnswer<StructureNode>(this.epoch, () => this.content.getStructure());

  /** The platform has only just told what it knows of the project. */
  get isUpToDate(): boolean {
    return this.opened.isTrue;
  }

  /** False when the user signed out, or chose another project, before the platform answered. */
  async open(id: string): Promise<boolean> {
    const isCurrent = this.epoch.begin();
    if (!this.context.project) this.askForStructureOf(id);
    const project = await this.tenant.getProject(id);
    if (!isCurrent()) return false;
    this.context.project = project;
    this.opened.begin();
    return true;
  }

  /** After a sign-in it is needed next, and the project's own record does not matter for it. */
  private askForStructureOf(id: string): void {
    const project = this.session.projects.value?.find((one) => one.id === id);
    // The navigation of a project that is kept on the device comes from there.
    if (!project || project.offline) return;
    const options = { projectId: id, preview: this.context.preview };
    this.structure.askAhead(() => new ContentClient(this.client, this.tenant, options).getStructure());
  }
}
