import { type Browser, type Page, chromium } from '@playwright/test';
import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';

/** A browser with a profile on the disk that can die at any moment, as when a phone runs out of power. */
export class MortalBrowser {
  readonly #browser: Browser;
  readonly #pid: number;

  private constructor(browser: Browser, pid: number) {
    this.#browser = browser;
    this.#pid = pid;
  }

  static async start(profile: string): Promise<MortalBrowser> {
    const flags = ['--headless=new', '--no-sandbox', '--no-first-run', '--remote-debugging-port=0'];
    const { pid, stderr } = spawn(process.env['CHROME_BIN']!, [...flags, `--user-data-dir=${profile}`], {
      // Leads a group of its own, so that all its processes die together.
      detached: true,
      stdio: ['ignore', 'ignore', 'pipe'],
    });
    for await (const line of createInterface(stderr)) {
      const [, address] = /DevTools listening on (.*)/.exec(line) ?? [];
      if (address) return new MortalBrowser(await chromium.connectOverCDP(address), pid!);
    }
    throw new Error('MortalBrowser.start: the browser has ended');
  }

  /** Its addresses are relative to `baseURL`, as those of the other journeys are. */
  async openPage(baseURL: string): Promise<Page> {
    const page = await this.#browser.contexts()[0].newPage();
    const goto = page.goto.bind(page);
    page.goto = (url, options) => goto(new URL(url, baseURL).href, options);
    return page;
  }

  async kill(): Promise<void> {
    await this.#end(() => process.kill(-this.#pid, 'SIGKILL'));
  }

  /** Everything that the pages have stored is on the disk then. */
  async close(): Promise<void> {
    const session = await this.#browser.newBrowserCDPSession();
    await this.#end(() => session.send('Browser.close'));
  }

  async #end(how: () => unknown): Promise<void> {
    const gone = new Promise((resolve) => this.#browser.once('disconnected', resolve));
    await how();
    await gone;
  }
}
