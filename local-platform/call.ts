import type { IncomingHttpHeaders } from 'node:http';
import type { Permission, Project, User } from './content/shapes.ts';
import { isRecord, parseJson, refuse } from './http.ts';
import { grantsFor, type Action, type FieldTest, type Grant } from './permissions.ts';
import type { Publications } from './publications.ts';
import { parseQuery, type Query } from './query.ts';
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
  #permissions?: Permission[];

  constructor(parts: CallParts) {
    Object.assign(this, parts);
  }

  get search(): URLSearchParams {
    return new URLSearchParams(this.queryText);
  }

  get json(): Record<string, unknown> {
    const value = parseJson(this.body);
    return isRecord(value) ? value : refuse(400, 'The body must be a record');
  }

  get signedIn(): User {
    return this.user ?? refuse(401, 'Nobody is signed in');
  }

  get publications(): Publications {
    const { project } = this.params;
    const { publications } = this.state;
    return publications.find(({ id }) => id === project) ?? refuse(404, `There is no project ${project}`);
  }

  /** The project as published last, or in the version that the caller keeps to. */
  get project(): Project {
    const isPreview = Boolean(this.params['preview']);
    if (isPreview && !this.signedIn.roles.includes('Previewer'))
      refuse(403, 'Only previewers may see the preview');
    const name = this.headers['x-korvane-content-version'];
    if (name === undefined) return this.publications.latest(isPreview).project;
    const found = this.publications.find(String(name));
    const isMeant = found && (isPreview || !found.version.preview);
    return isMeant ? found.project : refuse(404, `There is no content version ${String(name)}`);
  }

  /** Whether the user may do this, to this very record when one is given. */
  may(action: Action, path: string[], target?: object): boolean {
    return this.#grants(action, path, target).length > 0;
  }

  /** Tells which fields of this record the user may see, or write, by this action. */
  fieldsFor(action: Action, path: string[], target?: object): FieldTest {
    const lists = this.#grants(action, path, target).map(({ fields }) => fields);
    return (field) => lists.some((list) => !list || list.includes(field));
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
    return this.countSelected(this.#granted(records, path));
  }

  countSelected(records: object[]): number {
    return filter(records, this.query, this.state.ancestorsOf).length;
  }

  get query(): Query {
    return parseQuery(this.queryText);
  }

  #granted<T extends object>(records: T[], path: string[]): T[] {
    this.demand('List', path);
    return records.filter((record) => this.may('List', path, record));
  }

  #grants(action: Action, path: string[], target?: object): Grant[] {
    // A list asks for each of its records.
    this.#permissions ??= this.state.permissionsOf(this.signedIn);
    return grantsFor(this.#permissions, path, action).filter(
      ({ condition }) => !condition || !target || matches(target, condition, this.state.ancestorsOf),
    );
  }
}

export type Handler = (call: Call) => unknown;

/** Handlers by method and path, ":name" standing for one segment. */
export type Routes = Record<string, Handler>;
