import { readFile, stat } from 'node:fs/promises';
import { IncomingMessage, ServerResponse, createServer, request as ask } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, normalize } from 'node:path';
import { gzipSync } from 'node:zlib';

const types: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
};

export interface Environment {
  korvane: Record<string, unknown>;
  [key: string]: unknown;
}

export interface AppServerOptions {
  folder: string;
  port?: number;
  /** Changes the environment block of the start page, as a deployment does. */
  fillIn?: (environment: Environment) => void;
  /** Answers at this address, too, so that no request goes to another host. */
  platformUrl?: string;
  /** What a gateway answers to whoever asks for the start page, say to have them sign in with the company. */
  gateway?: () => GatewayAnswer | undefined;
}

export interface GatewayAnswer {
  status: number;
  headers?: Record<string, string>;
  body?: string;
}

export interface AppServer {
  url: string;
  close(): Promise<void>;
}

/** Most servers read "..%2f" as a way up. */
const resolve = (url = '') => (/%2f/i.test(url) ? normalize(url.replace(/%2f/gi, '/')) : url);

const block = /(<template id="env">)([\s\S]*?)(<\/template>)/;

/** Serves a build; every path that is no file gives the start page. */
export async function serveApp({
  folder,
  port = 0,
  fillIn,
  platformUrl,
  gateway,
}: AppServerOptions): Promise<AppServer> {
  async function find(path: string): Promise<string> {
    const file = join(folder, normalize(decodeURIComponent(path)));
    for (const wanted of [file, join(file, 'index.html')]) {
      if ((await stat(wanted).catch(() => undefined))?.isFile()) return wanted;
    }
    return join(folder, 'index.html');
  }

  async function read(file: string): Promise<Buffer | string> {
    const content = await readFile(file);
    if (!fillIn || extname(file) !== '.html') return content;
    return content.toString().replace(block, (_, start: string, text: string, end: string) => {
      const environment = JSON.parse(text) as Environment;
      fillIn(environment);
      return start + JSON.stringify(environment) + end;
    });
  }

  /** As a deployment does: the build has smaller copies of its scripts, and the start page is filled in anew. */
  async function pack(file: string, accepted: string) {
    const copy = accepted.includes('br') && (await readFile(`${file}.br`).catch(() => undefined));
    if (copy) return { content: copy, encoding: 'br' };
    const content = await read(file);
    const isStartPage = extname(file) === '.html' && accepted.includes('gzip');
    return isStartPage ? { content: gzipSync(content), encoding: 'gzip' } : { content };
  }

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    try {
      const file = await find(new URL(request.url ?? '/', 'http://localhost').pathname);
      const instead = extname(file) === '.html' && gateway?.();
      if (instead) return void response.writeHead(instead.status, instead.headers).end(instead.body);
      const { content, encoding } = await pack(file, request.headers['accept-encoding'] ?? '');
      response.setHeader('content-type', types[extname(file)] ?? 'application/octet-stream');
      if (extname(file) === '.html') response.setHeader('content-security-policy', "frame-ancestors 'self'");
      if (encoding) response.setHeader('content-encoding', encoding);
      response.end(content);
    } catch (error) {
      response.writeHead(500).end(String(error));
    }
  }

  function passOn(request: IncomingMessage, response: ServerResponse): void {
    const { method, headers, url = '' } = request;
    const onward = ask(platformUrl + url, { method, headers }, (reply) => {
      response.writeHead(reply.statusCode ?? 502, reply.headers);
      reply.pipe(response);
    });
    onward.on('error', () => response.destroy());
    request.pipe(onward);
  }

  // It plays the neighbour, too.
  const isForPlatform = ({ url = '' }: IncomingMessage) =>
    !!platformUrl && /^\/(v0\/|oauth|wiki\/)/.test(url);
  const server = createServer((request, response) => {
    request.url = resolve(request.url);
    if (isForPlatform(request)) passOn(request, response);
    else void answer(request, response);
  });
  await new Promise<void>((resolve) => server.listen(port, resolve));
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise((resolve) => {
        server.closeAllConnections();
        server.close(() => resolve());
      }),
  };
}
