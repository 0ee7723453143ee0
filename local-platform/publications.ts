import type { Project } from './content/shapes.ts';

export interface ContentVersion {
  name: string;
  version: number;
  /** Counts the previews of a version; its release has none. */
  preview?: number;
}

interface Publication {
  version: ContentVersion;
  project: Project;
}

/** All that a project has published, in its order. Who reads one version goes on with it when the next one comes. */
export class Publications {
  readonly id: string;
  readonly #all: Publication[];

  constructor(project: Project) {
    const { id, version, preview } = project;
    this.id = id;
    this.#all = [{ version: { name: String(version), version }, project }];
    if (preview) this.publish(preview, true);
  }

  /** Previewers see a release too, until the next preview. */
  latest(isPreview = false): Publication {
    return this.#all.findLast(({ version }) => isPreview || !version.preview)!;
  }

  find(name: string): Publication | undefined {
    return this.#all.find(({ version }) => version.name === name);
  }

  /** The given members replace those that were published last. */
  publish(members: Partial<Project>, isPreview = false): void {
    const { project } = this.latest(isPreview);
    const version = this.latest().version.version + 1;
    const last = this.latest(true).version;
    const preview = isPreview ? (last.version === version ? last.preview! : 0) + 1 : undefined;
    const name = preview ? `${version}-preview-${preview}` : String(version);
    this.#all.push({ version: { name, version, preview }, project: { ...project, ...members, version } });
  }
}
