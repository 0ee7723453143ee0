import type { RunningPlatform } from '../local-platform/platform.ts';
import { serveApp, type Environment } from './app-server.ts';
import { connectTo } from './connect.ts';

type Change = (environment: Environment, platform: RunningPlatform) => void;

/** For `test.use`: the application with an environment of its own, changed anew for each page that is loaded. */
export const deployedWith = (...changes: Change[]) => ({
  baseURL: async ({ platform }: { platform: RunningPlatform }, use: (url: string) => Promise<void>) => {
    const connect = connectTo(platform.url);
    const app = await serveApp({
      folder: 'dist/browser',
      fillIn: (environment) => {
        connect(environment);
        changes.forEach((change) => change(environment, platform));
      },
    });
    await use(app.url);
    await app.close();
  },
});

/** The user chooses the company, and each one has a host of its own. */
const letChooseCompany: Change = ({ korvane }, { url }) => {
  delete korvane['tenant'];
  korvane['baseUrl'] = url.replace('localhost', '{{tenant}}.localhost');
};

const askForPin: Change = (environment) => {
  environment['flags'] = { desktopPin: true };
};

export const choosingCompany = deployedWith(letChooseCompany);
export const askingForPin = deployedWith(askForPin);
export const choosingCompanyWithPin = deployedWith(letChooseCompany, askForPin);
