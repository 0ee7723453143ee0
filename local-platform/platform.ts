import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { controlRoutes } from './api/control.ts';
import { createRouter } from './api/routes.ts';
import type { Call } from './call.ts';
import { demo } from './content/demo.ts';
import { pastYear } from './content/harbour/past-year/past-year.ts';
import type { PlatformContent } from './content/shapes.ts';
import { serve } from './server.ts';
import { State } from './state.ts';

export interface PlatformOptions {
  /** Any free port when 0 or absent. */
  port?: number;
  /** Takes the place of the same members of the demo content. */
  content?: Partial<PlatformContent>;
  /** With what people have sent in the past year. */
  isLivedIn?: boolean;
  /** How long an access token lasts. */
  tokenSeconds?: number;
  /** Gets a line for each call that was refused. */
  log?: (line: string) => void;
}

export interface RunningPlatform {
  url: string;
  /** What the platform holds at present: requests seen, documents, files, mails, faults. */
  readonly state: State;
  /** Starts afresh: nobody signed in, nothing but the content that the platform began with. */
  reset(): void;
  close(): Promise<void>;
}

/** Starts a fresh platform that speaks the platform's HTTP API. */
export async function startPlatform(options: PlatformOptions = {}): Promise<RunningPlatform> {
  const { port = 0, tokenSeconds = 3600, log = () => undefined } = options;
  const historyOf = options.isLivedIn ? pastYear : undefined;
  const fresh = () => new State({ ...demo, ...options.content }, tokenSeconds, historyOf);
  let state = fresh();
  const reset = () => void (state = fresh());
  const others: RunningPlatform[] = [];
  const startAnother = async (call: Call) => {
    const its = call.body.length ? (call.json as PlatformOptions) : {};
    const another = await startPlatform({ ...its, port: 0 });
    others.push(another);
    return { url: another.url };
  };
  const router = createRouter({
    ...controlRoutes,
    'POST /_local/reset': reset,
    'POST /_local/platforms': startAnother,
  });

  const server = createServer((request, response) => void serve(request, response, { state, router, log }));
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, resolve));
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    get state() {
      return state;
    },
    reset,
    close: async () => {
      await Promise.all(others.map((another) => another.close()));
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}
