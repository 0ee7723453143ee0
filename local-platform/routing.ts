/*
 * Leads a method and a path to a handler and to the values of the path's variable segments.
 * Patterns such as "GET /a/:b" are split once when they are added and kept sorted, so a search
 * takes the first route that fits. A path that fits no route is refused with 404, a method that
 * none of the fitting routes takes with 405.
 */
import type { Handler, Routes } from './call.ts';
import { refuse } from './http.ts';

/** Who may call: anyone, the application with its signature, or a signed-in user. */
export type Access = 'anyone' | 'application' | 'user';

interface Route {
  method: string;
  segments: string[];
  access: Access;
  handler: Handler;
}

export interface Match extends Pick<Route, 'access' | 'handler'> {
  params: Record<string, string>;
}

export class Router {
  readonly #routes: Route[] = [];

  add(access: Access, ...groups: Routes[]): this {
    for (const [pattern, handler] of groups.flatMap((routes) => Object.entries(routes))) {
      const [method, path] = pattern.split(' ');
      this.#routes.push({ method, segments: path.split('/'), access, handler });
    }
    // A fixed segment is tried before a variable one.
    this.#routes.sort((a, b) => weight(a) - weight(b));
    return this;
  }

  find(method: string, path: string): Match {
    // Splitting comes before decoding, so that an encoded slash stays inside its segment.
    const { segments, preview } = withoutPreview(path.split('/').map(decodeSegment));
    const fitting = this.#routes.filter((route) => fits(route, segments));
    if (!fitting.length) refuse(404, `There is nothing at ${path}`);
    // The method is looked for among all fitting routes: with GET /a/:b and POST /a/new, a GET of
    // /a/new still reaches the first.
    const route =
      fitting.find((one) => one.method === method) ??
      fitting.find((one) => method === 'HEAD' && one.method === 'GET') ??
      refuse(405, `${path} does not take ${method}`);
    const named = route.segments.flatMap((part, index) =>
      part.startsWith(':') ? [[part.slice(1), segments[index]]] : [],
    );
    return { ...route, params: { ...Object.fromEntries(named), preview } };
  }
}

/** The preview of a project has the addresses of the project, with one segment more. */
function withoutPreview(segments: string[]): { segments: string[]; preview: string } {
  // The leading slash makes segment 0 empty, so index 1 is the first name in the address.
  const isOfProject = segments[2] === 'projects' || segments[1] === 'reporting';
  const isPreview = isOfProject && segments[4] === 'preview';
  return { segments: isPreview ? segments.toSpliced(4, 1) : segments, preview: isPreview ? 'preview' : '' };
}

function fits({ segments }: Route, path: string[]): boolean {
  return (
    segments.length === path.length &&
    segments.every((part, index) => part[0] === ':' || part === path[index])
  );
}

function weight({ segments }: Route): number {
  // Reads the segments as binary digits, the leftmost weighing most: /a/:b gives 001 and /:a/b
  // gives 010, so /a/:b is tried first.
  return parseInt(segments.map((part) => (part.startsWith(':') ? 1 : 0)).join(''), 2);
}

function decodeSegment(segment: string): string {
  try {
    return decodeURIComponent(segment);
  } catch {
    return refuse(400, `"${segment}" is not percent-encoded text`);
  }
}
