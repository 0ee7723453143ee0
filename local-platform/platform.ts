import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

export interface RunningPlatform {
  url: string;
  close(): Promise<void>;
}

/** Starts a fresh platform; port 0 takes any free one. */
export async function startPlatform({ port = 0 }: { port?: number } = {}): Promise<RunningPlatform> {
  const server = createServer((_, response) => {
    response.writeHead(404, { 'content-type': 'application/json', 'access-control-allow-origin': '*' });
    response.end(JSON.stringify({ message: 'Not Found' }));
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
