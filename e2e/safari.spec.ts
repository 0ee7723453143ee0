/*
 * Tests the built app in WebKit against the local platform, with a network in between that can be
 * cut. A fixture gives each test its own network, app server and window, and the helpers sign in
 * and fill in a report through that window. Several tests leave the app for a plain stylesheet on
 * the same server, to find out what survives when a page is kept in memory or loaded anew. Faults
 * are set on the platform's state, which is reset before each test.
 */
import { resolve } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { demoPassword } from '../local-platform/content/users.ts';
import { serveApp } from './app-server.ts';
import { openNetworkTo, type BreakableNetwork } from './breakable-network.ts';
import { connectTo } from './connect.ts';
import { expectWhole, findIncidents } from './incidents.ts';
import { SafariWindow, missingPrograms } from './safari-engine.ts';
import { photo } from './screens/forms.ts';
import { expect, test as base } from './test.ts';

interface Journey {
  window: SafariWindow;
  network: BreakableNetwork;
  appUrl: string;
}

const test = base.extend<{ journey: Journey }>({
  journey: async ({ platform }, use, info) => {
    const network = await openNetworkTo(platform.url);
    const app = await serveApp({ folder: 'dist/browser', fillIn: connectTo(network.url) });
    const window = await SafariWindow.open();
    await use({ window, network, appUrl: app.url });
    // The screenshot needs a living window, so it is taken before anything closes.
    if (info.status !== info.expectedStatus) {
      const body = Buffer.from(await window.driver.takeScreenshot(), 'base64');
      await info.attach('window', { body, contentType: 'image/png' });
    }
    await window.close();
    await app.close();
    await network.close();
  },
});

async function signIn(window: SafariWindow, appUrl: string): Promise<void> {
  await window.driver.get(`${appUrl}/#/login/form`);
  await (await window.field('Username')).sendKeys('inspector');
  await (await window.field('Password')).sendKeys(demoPassword);
  await window.press('Login');
  await window.find("//h1[normalize-space()='Harbour Bridge']");
}

async function fillIn(window: SafariWindow): Promise<void> {
  await (await window.field('What happened?')).sendKeys('Loose plank');
  await window.press('Nearly an accident');
  // The input may never show, so only its existence is awaited. WebDriver wants the absolute path
  // of the file, hence resolve.
  await (await window.existing('//input[@type="file"]')).sendKeys(resolve(photo));
  await window.find(`//a[contains(., '${photo.split('/').at(-1)}')]`);
  await window.draw(await window.find('//kn-signature//canvas'));
}

test.skip(missingPrograms.length > 0, `Left out: ${missingPrograms.join(' and ')} could not be installed`);
test.beforeEach(({ platform }) => platform.reset());

test("in Safari's engine a form outlives the network and the page, and arrives", async ({
  journey: { window, network, appUrl },
  platform,
}) => {
  const { driver } = window;
  await signIn(window, appUrl);

  await driver.get(`${appUrl}/#/n/3/incident-report`);
  await window.field('What happened?');
  // The cut comes after the first field shows, so that the form itself could still load.
  network.isCut = true;
  await fillIn(window);
  await window.press('Report');
  await window.find("//*[contains(text(), 'Form Stored in the queue')]");
  expect(findIncidents(platform, 'Loose plank')).toEqual([]);

  // The engine keeps the page that is left in its memory, with all that it holds open.
  await driver.get(`${appUrl}/assets/start-page/start-page.css`);
  // Only the platform lies behind the cut network; the app's own server could still answer with
  // the stylesheet. Leaving for it matters because a mere change of the hash would keep the
  // running page.
  network.isCut = false;
  await driver.get(`${appUrl}/#/offline-forms`);
  await window.find("//*[@data-row][contains(., 'Waiting to sync')]");
  await window.press('Select');
  await window.press('Upload');
  await window.find("//*[@data-row][contains(., 'Uploaded')]");
  expectWhole(platform, 'Loose plank');
});

test("in Safari's engine the way back shows nothing of somebody who has signed out", async ({
  journey: { window, appUrl },
}) => {
  const { driver } = window;
  const address = `${appUrl}/assets/start-page/start-page.css`;
  await signIn(window, appUrl);
  // The mark lives on this page's window object alone. Finding it after the way back proves that
  // the engine restored the page from memory instead of loading it, which the rest of the test
  // depends on.
  await driver.executeScript('window.isKept = true');
  await driver.get(address);
  await driver.navigate().back();
  expect(await driver.executeScript('return window.isKept')).toBe(true);
  await driver.get(address);
  const left = await driver.getWindowHandle();

  await driver.switchTo().newWindow('window');
  await driver.get(appUrl);
  await window.press('Settings');
  await window.press('Logout');
  await window.press('Log out');
  await window.find("//button[contains(., 'Sign in with Username')]");

  await driver.switchTo().window(left);
  await driver.navigate().back();
  await window.find("//button[contains(., 'Sign in with Username')]");
  expect(await driver.findElements({ css: 'kh-header' })).toEqual([]);
});

/** Phones send no such event. */
const hearsNoLeave = () =>
  addEventListener('beforeunload', (event) => event.stopImmediatePropagation(), { capture: true });

for (const device of ['computer', 'phone']) {
  test(`in Safari's engine a page that was left on a ${device} while it loads or uploads goes on when one comes back`, async ({
    journey: { window, appUrl },
    platform,
  }) => {
    const { driver } = window;
    const leaveAndComeBack = async () => {
      await driver.executeScript('window.isKept = true');
      await driver.get(`${appUrl}/assets/start-page/start-page.css`);
      await driver.navigate().back();
      await expect.poll(() => driver.executeScript('return window.isKept')).toBe(true);
    };
    await signIn(window, appUrl);
    // The function is sent to the page as source, so it can use nothing of this module. The
    // address opened next differs only in its hash, which keeps the document and this listener
    // with it.
    if (device === 'phone') await driver.executeScript(hearsNoLeave);

    const slow = { path: '/v0/', delay: 3000 };
    // The delay holds the form's requests open, so that the page is left in the middle of loading.
    platform.state.faults.add({ ...slow, times: 20 });
    await driver.get(`${appUrl}/#/n/3/incident-report`);
    await window.find("//h1[normalize-space()='Incident report']");
    await leaveAndComeBack();
    // With the first fault gone the form can be filled in promptly. The one added afterwards is
    // there to slow the upload.
    platform.state.faults.clear();
    await fillIn(window);
    platform.state.faults.add(slow);
    await window.press('Report');
    await leaveAndComeBack();
    await window.find("//*[contains(text(), 'Form Saved')]");
    expectWhole(platform, 'Loose plank');
  });
}

test("in Safari's engine the names below the risk matrix stand beneath their columns on a phone", async ({
  journey: { window, appUrl },
}) => {
  const { driver } = window;
  await signIn(window, appUrl);
  await driver.manage().window().setRect({ width: 450, height: 900 });
  await driver.get(`${appUrl}/#/n/31/custom/custom-reports-risk-matrix;riskEnterprise=Group`);
  await window.find("//th[@scope='col']");
  const areUpright = await driver.executeScript(() =>
    [...document.querySelectorAll('th[scope=col]')].map((name) => {
      const column = name.getBoundingClientRect();
      // The range measures the text, not its cell. Text 15 wide and 80 high inside a column of 30
      // passes; text that lies flat or sticks out at a side fails.
      const text = document.createRange();
      text.selectNodeContents(name);
      const { left, right, width, height } = text.getBoundingClientRect();
      return height > width && left >= column.left && right <= column.right;
    }),
  );
  expect(areUpright).toEqual(Array(10).fill(true));
});

test("in Safari's engine the head of a record's page fits its text once a phone is turned", async ({
  journey: { window, appUrl },
}) => {
  const { driver } = window;
  const turn = (width: number, height: number) => driver.manage().window().setRect({ width, height });
  await signIn(window, appUrl);
  await turn(450, 900);
  await driver.get(`${appUrl}/#/n/23/sites-inspected`);
  await (await window.find('//*[@data-row]')).click();
  const head = await window.find("//header[.//a[normalize-space()='Inspections and their sites']]");
  const { height } = await head.getRect();
  await turn(1000, 700);
  // Text wraps into more lines in the narrow window, so the head must be lower at the greater
  // width. Polling gives the layout time to follow.
  await expect.poll(async () => (await head.getRect()).height).toBeLessThan(height);
});

test("in Safari's engine a picture that was lost in a dead spot comes afterwards", async ({
  journey: { window, appUrl },
  platform,
}) => {
  const { driver } = window;
  const widths = () =>
    driver.executeScript<number[]>(
      "return [...document.querySelectorAll('kn-page img[src]')].map((picture) => picture.naturalWidth)",
    );
  await signIn(window, appUrl);
  platform.state.faults.add({ path: '/assets/', drop: 'before', times: 999 });
  await driver.get(`${appUrl}/#/n/11/handbook`);
  // A picture that has not loaded has a natural width of 0. Waiting for one first also keeps the
  // list from being empty, where Math.max would give -Infinity.
  await expect.poll(widths).toContain(0);
  expect(Math.max(...(await widths()))).toBe(0);
  platform.state.faults.clear();
  // The faults sit in the platform, so the browser itself never went offline and has no reason to
  // send this event.
  await driver.executeScript("dispatchEvent(new Event('online'))");
  await expect.poll(async () => Math.max(...(await widths()))).toBeGreaterThan(0);
});

test("in Safari's engine a start page that has been fetched anew is not fetched for ever", async ({
  journey: { window, network },
}) => {
  const { driver } = window;
  const connect = connectTo(network.url);
  let served = 0;
  const app = await serveApp({
    folder: 'dist/browser',
    fillIn: (environment) => {
      connect(environment);
      // Each call raises the count and so names another version: the third gives 1.0.3.
      environment['version'] = `1.0.${++served}`;
    },
  });
  const isKept = () => driver.executeScript('return !!navigator.serviceWorker.controller');
  const showsLatest = () => window.find(`//*[normalize-space()='1.0.${served}']`);
  await driver.get(app.url);
  await expect.poll(isKept).toBe(true);
  // Taken only once a service worker controls the page, so that the fetches before that are not
  // counted below.
  const former = served;
  await driver.get(app.url);
  // With former at 1 the count must reach 3. The poll passes at the moment it does, so a further
  // fetch would show only in the check after the pause.
  await expect.poll(() => served).toBe(former + 2);
  await showsLatest();
  // Whatever started anew once more would have done so by now.
  await pause(2000);
  expect(served).toBe(former + 2);
  await app.close();
});
