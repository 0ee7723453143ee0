import { type Browser, type Page, chromium } from '@playwright/test';
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';

/** A browser with a profile on the disk that can die at any moment, as when a phone runs out of power. */
export class MortalBrowser {
  readonly #browser: Browser;
  readonly #process: ChildProcess;
  /**
   * When the last of its processes has ended, and Playwright knows: until then the profile is not free for the next
   * browser, and the next test would record this one, too.
   */
  readonly #gone: Promise<unknown>;

  private constructor(browser: Browser, process: ChildProcess) {
    this.#browser = browser;
    this.#process = process;
    this.#gone = Promise.all([
      once(process, 'close'),
      new Promise<unknown>((resolve) => browser.once('disconnected', resolve)),
    ]);
  }

  static async start(profile: string): Promise<MortalBrowser> {
    const flags = ['--headless=new', '--no-sandbox', '--no-first-run', '--remote-debugging-port=0'];
    // Some systems have a start page in the network, and nothing goes on before it has failed.
    const options = [...flags, `--user-data-dir=${profile}`, 'about:blank'];
    const child = spawn(process.env['CHROME_BIN']!, options, {
      // Leads a group of its own, so that all its processes die together.
      detached: true,
      stdio: ['ignore', 'ignore', 'pipe'],
    });
    for await (const line of createInterface(child.stderr)) {
      const [, address] = /DevTools listening on (.*)/.exec(line) ?? [];
      if (!address) continue;
      // A browser whose complaints nobody reads stands still in the end.
      child.stderr.resume();
      return new MortalBrowser(await chromium.connectOverCDP(address), child);
    }
    throw new Error('MortalBrowser.start: the browser has ended');
  }

  /** Its addresses are relative to `baseURL`, as those of the other journeys are. */
  async openPage(baseURL: string): Promise<Page> {
    const page = await this.#browser.contexts()[0].newPage();
    // Otherwise a step that can't be taken waits for the end of the test, which does not name it.
    page.setDefaultTimeout(30_000);
    const goto = page.goto.bind(page);
    page.goto = (url, options) => goto(new URL(url, baseURL).href, options);
    return page;
  }

  /** Does nothing to a browser that has ended. */
  async kill(): Promise<void> {
    const { pid, exitCode, signalCode } = this.#process;
    if (exitCode === null && signalCode === null) process.kill(-pid!, 'SIGKILL');
    await this.#gone;
  }

  /** Everything that the pages have stored is on the disk then. */
  async close(): Promise<void> {
    const session = await this.#browser.newBrowserCDPSession();
    await session.send('Browser.close');
    await this.#gone;
  }
}
