/*
 * Drives a WebKit browser for end-to-end tests through selenium-webdriver, on a virtual X screen.
 * A window starts in a fixed order: the screen, whose number goes into the driver's environment,
 * then the driver's service, then the session. Lookups by XPath begin with a wait for a match, and
 * pressing buttons and finding fields build on that. Whoever opens a window must close it, because
 * it owns the two processes behind it.
 */
import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { createServer, type AddressInfo } from 'node:net';
import { Builder, By, Capabilities, until, type WebDriver, type WebElement } from 'selenium-webdriver';
import { atRest } from './at-rest.ts';

const programs = ['WebKitWebDriver', 'Xvfb'];

/** What is missing on this machine to run Safari's engine. */
export const missingPrograms = programs.filter((name) => spawnSync('which', [name]).status !== 0);

const patience = 20_000;

const at = Math.round;

/** A window of the engine that every iPhone runs, on a screen that nobody sees. */
export class SafariWindow {
  readonly driver: WebDriver;
  readonly #processes: ChildProcess[];

  private constructor(driver: WebDriver, processes: ChildProcess[]) {
    this.driver = driver;
    this.#processes = processes;
  }

  static async open(): Promise<SafariWindow> {
    const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1280x1000x24'], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    });
    // Xvfb picks a free display itself and writes its number to descriptor 3, the pipe set up
    // above.
    const number = await new Promise<string>((resolve) =>
      screen.stdio[3]!.once('data', (data) => resolve(String(data).trim())),
    );
    const port = await findFreePort();
    const service = spawn('WebKitWebDriver', [`--port=${port}`], {
      env: { ...process.env, DISPLAY: `:${number}`, LIBGL_ALWAYS_SOFTWARE: '1' },
      stdio: 'ignore',
    });
    const url = `http://127.0.0.1:${port}`;
    await answerOf(`${url}/status`);
    const capabilities = new Capabilities({ browserName: 'MiniBrowser' });
    const driver = await new Builder().usingServer(url).withCapabilities(capabilities).build();
    return new SafariWindow(driver, [service, screen]);
  }

  async close(): Promise<void> {
    // A session that is already gone must not keep the processes from being killed.
    await this.driver.quit().catch(() => undefined);
    this.#processes.forEach((process) => process.kill());
  }

  /** The first that shows, of elements that XPath describes. */
  async find(xpath: string): Promise<WebElement> {
    // The wait for visibility stays with the first match in the document, even if a later one
    // shows already. Each of the two waits has its own 20 seconds.
    const element = await this.existing(xpath);
    return this.driver.wait(until.elementIsVisible(element), patience, `${xpath} does not show`);
  }

  async press(name: string): Promise<void> {
    // The name lands between single quotes in the XPath, so it must not contain one.
    const button = await this.find(
      `//*[self::button or self::a or self::label or self::input][normalize-space()='${name}' or @aria-label='${name}']`,
    );
    await this.show(button);
    await button.click();
  }

  private async show(element: WebElement): Promise<void> {
    await this.driver.executeScript('arguments[0].scrollIntoView({ block: "center" })', element);
  }

  /** Also one that never shows, as a chooser of files. */
  existing(xpath: string): Promise<WebElement> {
    return this.driver.wait(until.elementLocated(By.xpath(xpath)), patience, `No ${xpath}`);
  }

  /** A signature across the middle of an element. */
  async draw(area: WebElement): Promise<void> {
    // What still grows above it would push it out of the window.
    const { width, height } = await atRest(async () => {
      await this.show(area);
      return area.getRect();
    });
    // Offsets count from the middle of the element. At a width of 300 the pen goes from -120 to
    // about 114, and the sine divided by three keeps it within a third of the height from the
    // middle.
    const pen = this.driver
      .actions({ async: true })
      .move({ origin: area, x: at(-0.4 * width), y: 0 })
      .press();
    for (let x = -0.4; x < 0.4; x += 0.02) {
      pen.move({ origin: area, x: at(x * width), y: at((Math.sin(x * 30) * height) / 3), duration: 10 });
    }
    await pen.release().perform();
  }

  /** The control that a label belongs to. */
  async field(label: string): Promise<WebElement> {
    const element = await this.find(`//label[starts-with(normalize-space(), '${label}')]`);
    return this.driver.executeScript('return arguments[0].control', element);
  }
}

const findFreePort = () =>
  new Promise<number>((resolve) => {
    const server = createServer().listen(0, () => {
      const { port } = server.address() as AddressInfo;
      // Resolving only once the server has closed leaves the port free for the driver.
      server.close(() => resolve(port));
    });
  });

async function answerOf(url: string): Promise<void> {
  for (let tries = 0; tries < 100; tries++) {
    // Any HTTP status counts as an answer, as fetch rejects only when no response comes. The
    // pauses alone add up to ten seconds.
    if (await fetch(url).catch(() => undefined)) return;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  throw new Error(`SafariWindow.open: no answer at ${url}`);
}
