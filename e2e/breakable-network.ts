import { type AddressInfo, type Socket, connect, createServer } from 'node:net';

/** A way to a server that can be cut, for browsers that know no offline mode. */
export interface BreakableNetwork {
  url: string;
  isCut: boolean;
  close(): Promise<void>;
}

export async function openNetworkTo(url: string): Promise<BreakableNetwork> {
  const port = Number(new URL(url).port);
  const open = new Set<Socket>();
  let isCut = false;
  const server = createServer((near) => {
    if (isCut) return near.destroy();
    const far = connect(port, 'localhost');
    for (const [from, to] of [
      [near, far],
      [far, near],
    ]) {
      open.add(from);
      from.pipe(to);
      from.on('error', () => to.destroy()).on('close', () => open.delete(from) && to.destroy());
    }
  });
  const hangUp = () => open.forEach((socket) => socket.destroy());
  await new Promise<void>((resolve) => server.listen(0, resolve));
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    get isCut() {
      return isCut;
    },
    set isCut(cut) {
      isCut = cut;
      if (cut) hangUp();
    },
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        hangUp();
      }),
  };
}
