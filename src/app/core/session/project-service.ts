import { InjectionToken, Service, inject } from '@angular/core';
import {
  Client,
  ContentClient,
  ProjectInfo,
  PublishedContent,
  StructureNode,
  TenantClient,
  judgeFailure,
} from '@sdk';
import { StoredContext } from '../context/stored-context';
import { AheadAnswer } from '../ahead-answer';
import { Epoch } from '../epoch';
import { JustNow } from '../just-now';
import { Session } from './session';

/** What the device keeps of projects. */
export interface KeptProjects {
  /** Whether the user could also work in a project without a network. */
  holds(id: string): Promise<boolean>;
  /** The present project is read from the platform, and may have been kept before. */
  remove(): Promise<void>;
}

export const KeptProjects = new InjectionToken<KeptProjects>('KeptProjects', {
  factory: () => ({ holds: async () => false, remove: async () => undefined }),
});

/** Knows the projects to choose from, and opens the chosen one. */
@Service()
export class ProjectService {
  private readonly tenant = inject(TenantClient);
  private readonly context = inject(StoredContext);
  private readonly epoch = inject(Epoch);
  private readonly client = inject(Client);
  private readonly content = inject(PublishedContent);
  private readonly session = inject(Session);
  private readonly kept = inject(KeptProjects);
  private readonly opened = new JustNow();
  private expected?: { id: string; project: AheadAnswer<ProjectInfo> };

  /** The projects that the platform offers the user. */
  readonly offered = new AheadAnswer(this.epoch, () => this.tenant.getProjects());
  /** The navigation that the project publishes. */
  readonly structure = new AheadAnswer<StructureNode>(this.epoch, () => this.content.getStructure());

  /** The platform has only just told what it knows of the project. */
  get isUpToDate(): boolean {
    return this.opened.isTrue;
  }

  /** Whoever opens this one next has less to wait for. */
  expect(id: string): void {
    const project = new AheadAnswer(this.epoch, () => this.tenant.getProject(id));
    project.askAhead();
    this.expected = { id, project };
    this.askForStructureOf(id);
  }

  /** False when the user signed out, or chose another project, before the platform answered, whatever it answered. */
  async open(id: string): Promise<boolean> {
    const isCurrent = this.epoch.begin();
    const project = await this.read(id).catch((failure: unknown) => {
      if (isCurrent()) throw failure;
    });
    if (!project || !isCurrent()) return false;
    // The navigation of a project that is kept on the device comes from there.
    if (project.offline) this.structure.forget();
    this.context.project = project;
    this.opened.begin();
    if (!project.offline) void this.kept.remove();
    return true;
  }

  /** Without a network only a project that lies on the device can be worked in. */
  async read(id: string): Promise<ProjectInfo> {
    try {
      return await this.fetch(id);
    } catch (failure) {
      // Of the present one more is known than the list tells.
      const listed = id !== this.context.project?.id && this.find(id);
      if (!listed || judgeFailure(failure) === 'refused' || !(await this.kept.holds(id))) throw failure;
      // Whatever the list says: read from the platform, it would also lose what the device keeps of it.
      return { ...listed, offline: true };
    }
  }

  private fetch(id: string): Promise<ProjectInfo> {
    const ahead = this.expected?.id === id ? this.expected.project.expected : undefined;
    this.expected = undefined;
    const fetch = () => this.tenant.getProject(id);
    if (ahead) return ahead.catch(fetch);
    // After a sign-in it is needed next, and the project's own record does not matter for it.
    if (!this.context.project) {
      this.structure.forget();
      this.askForStructureOf(id);
    }
    return fetch();
  }

  private askForStructureOf(id: string): void {
    if (this.find(id)?.offline) return;
    const options = { projectId: id, preview: this.context.preview };
    this.structure.askAhead(() => new ContentClient(this.client, this.tenant, options).getStructure());
  }

  private find(id: string): ProjectInfo | undefined {
    return this.session.projects.value?.find((project) => project.id === id);
  }
}
