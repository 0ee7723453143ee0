import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

export const isFirefoxMissing = spawnSync('which', ['firefox']).status !== 0;

interface Answer {
  id?: number;
  type: string;
  message?: string;
  result: unknown;
}

/** A window of Firefox, which says itself how it wants to be steered. */
export class FirefoxWindow {
  readonly #baseUrl: string;
  readonly #socket: WebSocket;
  readonly #process: ChildProcess;
  readonly #profile: string;
  readonly #waiting = new Map<number, { resolve(result: never): void; reject(error: Error): void }>();
  #count = 0;
  #context = '';

  private constructor(baseUrl: string, socket: WebSocket, process: ChildProcess, profile: string) {
    this.#baseUrl = baseUrl;
    this.#socket = socket;
    this.#process = process;
    this.#profile = profile;
    socket.addEventListener('message', ({ data }) => {
      const { id = 0, type, message, result } = JSON.parse(String(data)) as Answer;
      const waiting = this.#waiting.get(id);
      if (type === 'error') waiting?.reject(new Error(message));
      else waiting?.resolve(result as never);
      this.#waiting.delete(id);
    });
  }

  static async open(baseUrl: string): Promise<FirefoxWindow> {
    const profile = mkdtempSync(join(tmpdir(), 'firefox-'));
    const process = spawn(
      'firefox',
      ['--headless', '--no-remote', '--remote-debugging-port=0', '--profile', profile],
      { stdio: ['ignore', 'ignore', 'pipe'] },
    );
    const address = await new Promise<string>((resolve) => {
      let said = '';
      process.stderr.on('data', (text) => {
        const [, found] = /WebDriver BiDi listening on (ws:\S+)/.exec((said += String(text))) ?? [];
        if (found) resolve(found);
      });
    });
    const socket = new WebSocket(`${address}/session`);
    await new Promise((resolve) => socket.addEventListener('open', resolve));
    const window = new FirefoxWindow(baseUrl, socket, process, profile);
    await window.#call('session.new', { capabilities: {} });
    const { contexts } = await window.#call<{ contexts: { context: string }[] }>('browsingContext.getTree');
    window.#context = contexts[0].context;
    return window;
  }

  async close(): Promise<void> {
    const ended = new Promise((resolve) => this.#process.on('exit', resolve));
    await this.#call('browser.close').catch(() => this.#process.kill());
    await ended;
    rmSync(this.#profile, { recursive: true, force: true });
  }

  async goto(path: string): Promise<void> {
    const url = new URL(path, this.#baseUrl).href;
    await this.#call('browsingContext.navigate', { context: this.#context, url, wait: 'complete' });
  }

  /** The result of a function that needs nothing from here but a plain value. */
  async evaluate<T>(work: (value: T) => unknown, value: T): Promise<void> {
    const expression = `(${String(work)})(${JSON.stringify(value)})`;
    await this.#call('script.evaluate', {
      expression,
      target: { context: this.#context },
      awaitPromise: true,
    });
  }

  async pdf(): Promise<Uint8Array> {
    const page = { width: 21, height: 29.7 };
    const { data } = await this.#call<{ data: string }>('browsingContext.print', {
      context: this.#context,
      page,
    });
    return Buffer.from(data, 'base64');
  }

  #call<T>(method: string, params: object = {}): Promise<T> {
    const id = ++this.#count;
    this.#socket.send(JSON.stringify({ id, method, params }));
    return new Promise<T>((resolve, reject) => this.#waiting.set(id, { resolve, reject }));
  }
}
