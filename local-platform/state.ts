import { randomUUID } from 'node:crypto';
import type { Permission, PlatformContent, StoredDocument, Unit, User } from './content/shapes.ts';
import { Documents, type BucketContent } from './documents.ts';
import { Faults } from './faults.ts';
import { refuse } from './http.ts';
import { permissionsFor } from './permissions.ts';
import { Publications } from './publications.ts';
import { Sessions } from './sessions.ts';

export interface StoredFile {
  id: string;
  name: string;
  type: string;
  bytes: Uint8Array;
  /** The project or user that it was stored under; it is nowhere else. */
  place: string;
  /** Who stored it. */
  by?: string;
}

/** A message that the platform would have e-mailed. */
export interface Mail {
  to: string;
  subject: string;
  link: string;
}

export interface SeenRequest {
  method: string;
  path: string;
  query: string;
  headers: Record<string, string | string[] | undefined>;
  /** The text of the body; of a form with files only its length. */
  body: string;
  username?: string;
  status: number;
}

/** A unit as the platform sends it. */
export interface UnitRecord {
  id: string;
  label: string;
  parentId?: string;
  path: { id: string; label: string }[];
  childCount: number;
  childrenLabel?: string;
}

/** What people have sent to a bucket of a project before the platform started. */
export type HistoryOf = (project: string, bucket: string) => StoredDocument[];

/** All that a running platform knows. A reset replaces it whole. */
export class State {
  readonly content: PlatformContent;
  readonly publications: Publications[];
  readonly sessions: Sessions;
  readonly documents: Documents;
  readonly faults = new Faults();
  readonly files = new Map<string, StoredFile>();
  readonly units = new Map<string, UnitRecord>();
  readonly mails: Mail[] = [];
  readonly requests: SeenRequest[] = [];
  /** Tokens that stand for something else: an e-mailed link, a download, a code of an identity provider. */
  readonly tickets = new Map<string, Record<string, string>>();

  constructor(content: PlatformContent, tokenSeconds: number, historyOf: HistoryOf = () => []) {
    this.content = structuredClone(content);
    this.publications = this.content.projects.map((project) => new Publications(project));
    this.sessions = new Sessions(tokenSeconds);
    this.documents = new Documents((place) => this.#contentOf(place, historyOf));
    this.#addUnit(this.content.units, []);
    for (const { id: place, files = [] } of this.content.projects) {
      for (const { body, ...file } of files)
        this.files.set(file.id, { ...file, bytes: Buffer.from(body), place });
    }
  }

  user(username: string): User | undefined {
    const wanted = username.trim().toLowerCase();
    return this.content.users.find((user) => user.username.toLowerCase() === wanted);
  }

  userByEmail(email: string): User | undefined {
    return this.content.users.find((user) => user.email?.toLowerCase() === email.toLowerCase());
  }

  /** E-mails a link that lets its user in without a password, once. */
  mailLink({ id, email = '' }: User, page: string, subject: string): void {
    const token = randomUUID();
    this.tickets.set(`link ${token}`, { id });
    const { applicationUrl, tenant } = this.content;
    this.mails.push({
      to: email,
      subject,
      link: `${applicationUrl}/${page}?tenant=${tenant}&token=${token}`,
    });
  }

  permissionsOf(user: User): Permission[] {
    const roles = this.content.roles.filter(({ name }) => user.roles.includes(name));
    return permissionsFor(
      user,
      roles.flatMap(({ permissions }) => permissions),
    );
  }

  unit(id: string): UnitRecord {
    const key = id === 'root' ? this.content.units.id : id;
    return this.units.get(key) ?? refuse(404, `There is no unit ${id}`);
  }

  /** The units above a unit, the nearest first. */
  readonly ancestorsOf = (unit: string): string[] => {
    const parent = this.units.get(unit)?.parentId;
    return parent ? [parent, ...this.ancestorsOf(parent)] : [];
  };

  #contentOf(place: string, historyOf: HistoryOf): BucketContent {
    const [id, ...rest] = place.split('/');
    const bucket = rest.at(-1)!;
    const publications = this.publications.find((one) => one.id === id);
    if (!publications) refuse(404, `There is no project ${id}`);
    const { project } = publications.latest(true);
    const own = project.documents.filter((document) => document.bucket === bucket);
    return {
      numberPrefix: project.buckets.find(({ identifier }) => identifier === bucket)?.numberPrefix ?? '',
      documents: rest.length > 1 ? [] : [...historyOf(id, bucket), ...own],
    };
  }

  #addUnit(unit: Unit, above: UnitRecord['path'], parentId?: string): void {
    const { id, label, childrenLabel, children = [] } = unit;
    // The root is no step of a path.
    const path = parentId ? [...above, { id, label }] : [];
    this.units.set(id, { id, label, parentId, path, childrenLabel, childCount: children.length });
    for (const child of children) this.#addUnit(child, path, id);
  }
}
