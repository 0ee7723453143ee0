/*
 * Opens a page with a slowed processor and network, and returns it with two functions. A DevTools
 * session notes when each request begins and ends. measure empties these notes, runs a step and
 * waits for its screen; listExchanges prints what has gathered since, so it belongs between one
 * measurement and the next.
 */
import type { BrowserContext } from '@playwright/test';

/**
 * Throughput is in bytes per second: 1.6e6 bits become 200,000 bytes. Latency stays at zero, as
 * bench/visits.ts sets the length of a trip on its own networks.
 */
const bandwidth = { offline: false, latency: 0, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 };

/** In seconds of the browser's own clock, which has no given beginning. */
interface Exchange {
  name: string;
  begin: number;
  /**
   * Stays undefined while a request is under way or when it fails, and is then printed as "…".
   */
  end?: number;
  bytes?: number;
}

/** A page that knows how long each step takes, and what was asked for meanwhile. */
export async function openOnPhone(context: BrowserContext, slowdown = 4) {
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  const exchanges = new Map<string, Exchange>();
  session.on('Network.requestWillBeSent', ({ requestId, request, timestamp }) => {
    const { pathname, search } = new URL(request.url);
    // A redirect keeps its request id, so the later address replaces the earlier one.
    exchanges.set(requestId, { name: `${request.method} ${pathname}${search}`, begin: timestamp });
  });
  session.on('Network.loadingFinished', ({ requestId, timestamp, encodedDataLength }) => {
    // A request from before the last clearing has no entry; its end goes to an object that is
    // thrown away.
    Object.assign(exchanges.get(requestId) ?? {}, { end: timestamp, bytes: encodedDataLength });
  });
  await session.send('Network.enable');
  // A slowdown of 1 leaves network and processor at full speed, which counting trips relies on.
  if (slowdown > 1) await session.send('Network.emulateNetworkConditions', bandwidth);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  // The clock in now() is read from these metrics, so they must be enabled before the first
  // measurement.
  await session.send('Performance.enable');

  async function now(): Promise<number> {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'Timestamp')!.value;
  }

  /** From the step until its screen stands, in milliseconds. */
  async function measure(step: () => Promise<unknown>, screen: string): Promise<number> {
    exchanges.clear();
    const start = await now();
    // A screen that is visible already ends the wait at once, so the selector must match something
    // that only the step brings.
    await Promise.all([step(), page.locator(screen).first().waitFor()]);
    return Math.round(((await now()) - start) * 1000);
  }

  function listExchanges(): void {
    // Times count from the first request, which shows as 0, and not from the start of the step.
    // Without requests first is undefined, but then no line reads it.
    const [first] = exchanges.values();
    const since = (moment?: number) =>
      (moment ? ((moment - first.begin) * 1000).toFixed(0) : '…').padStart(6);
    for (const { name, begin, end, bytes = '' } of exchanges.values())
      console.log(`${since(begin)} ${since(end)} ${String(bytes).padStart(8)}  ${name}`);
  }
  return { page, measure, listExchanges };
}
