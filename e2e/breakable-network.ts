import { type AddressInfo, type Socket, connect, createServer } from 'node:net';

/** A way to a server that can be slow or cut, also for browsers that know no such mode, and for their workers. */
export interface BreakableNetwork {
  url: string;
  isCut: boolean;
  /** How long a question and its answer are on their way, in milliseconds; with `Infinity` nothing ever arrives. */
  trip: number;
  close(): Promise<void>;
}

export async function openNetworkTo(url: string): Promise<BreakableNetwork> {
  const port = Number(new URL(url).port);
  const open = new Set<Socket>();
  let isCut = false;
  let trip = 0;
  /** Timers of the same length end in their order. */
  const later = (arrive: () => void) => {
    if (!trip) arrive();
    else if (trip < Infinity) setTimeout(arrive, trip / 2);
  };
  const server = createServer((near) => {
    if (isCut) return near.destroy();
    const far = connect(port, 'localhost');
    for (const [from, to] of [
      [near, far],
      [far, near],
    ]) {
      open.add(from);
      from.on('data', (data) => later(() => to.write(data)));
      from.on('error', () => to.destroy());
      from.on('close', () => {
        open.delete(from);
        later(() => to.destroySoon());
      });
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
    get trip() {
      return trip;
    },
    set trip(milliseconds) {
      trip = milliseconds;
      hangUp();
    },
    close: () =>
      new Promise((resolve) => {
        server.close(() => resolve());
        hangUp();
      }),
  };
}
