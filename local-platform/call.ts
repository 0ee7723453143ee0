import type { IncomingHttpHeaders } from 'node:http';
import type { Project, User } from './content/shapes.ts';
import { versionOf } from './content-version.ts';
import { parseJson, refuse } from './http.ts';
import { grantsFor, type Action } from './permissions.ts';
import { parseQuery, type Condition, type Query } from './query.ts';
import { filter, matches, select } from './selection.ts';
import type { State } from './state.ts';

interface CallParts {
  state: State;
  /** The segments of the path that the handler's pattern names. */
  params: Record<string, string>;
  queryText: string;
  headers: IncomingHttpHeaders;
  body: Buffer;
  user?: User;
}

/** One request as its handler sees it. */
export class Call implements CallParts {
  declare readonly state: State;
  declare readonly params: Record<string, string>;
  declare readonly queryText: string;
  declare readonly headers: IncomingHttpHeaders;
  declare readonly body: Buffer;
  declare readonly user?: User;

  constructor(parts: CallParts) {
    Object.assign(this, parts);
  }

  get search(): URLSearchParams {
    return new URLSearchParams(this.queryText);
  }

  get json(): Record<string, unknown> {
    const value = parseJson(this.body);
    if (value === null || typeof value !== 'object') refuse(400, 'The body must be a record or a list');
    return value as Record<string, unknown>;
  }

  get signedIn(): User {
    return this.user ?? refuse(401, 'Nobody is signed in');
  }

  get project(): Project {
    const { project, preview } = this.params;
    if (preview && !this.signedIn.roles.includes('Previewer'))
      refuse(403, 'Only previewers may see the preview');
    const found = this.state.content.projects.find(({ id }) => id === project);
    if (!found) refuse(404, `There is no project ${project}`);
    const version = this.headers['x-korvane-content-version'];
    if (version !== undefined && version !== versionOf(found, Boolean(preview)).name) {
      refuse(404, `The content version ${String(version)} is no longer kept`);
    }
    return found;
  }

  /** Whether the user may do this, to this very record when one is given. */
  may(action: Action, path: string[], target?: object): boolean {
    const grants = grantsFor(this.state.permissionsOf(this.signedIn), path, action);
    return grants.some((condition) => !condition || !target || this.#holds(target, condition));
  }

  demand(action: Action, path: string[], target?: object): void {
    if (!this.may(action, path, target))
      refuse(403, `${this.signedIn.username} may not ${action} ${path.join('/')}`);
  }

  /** The records that the address asks for, as far as the user may list them. */
  list<T extends object>(records: T[], path: string[]): T[] {
    return this.select(this.#granted(records, path));
  }

  select<T extends object>(records: T[]): T[] {
    return select(records, this.query, this.state.ancestorsOf);
  }

  count(records: object[], path: string[]): number {
    return filter(this.#granted(records, path), this.query, this.state.ancestorsOf).length;
  }

  get query(): Query {
    return parseQuery(this.queryText);
  }

  #granted<T extends object>(records: T[], path: string[]): T[] {
    this.demand('List', path);
    return records.filter((record) => this.may('List', path, record));
  }

  #holds(record: object, condition: Condition): boolean {
    return matches(record, condition, this.state.ancestorsOf);
  }
}

export type Handler = (call: Call) => unknown;

/** Handlers by method and path, ":name" standing for one segment. */
export type Routes = Record<string, Handler>;
