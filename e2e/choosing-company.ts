import type { RunningPlatform } from '../local-platform/platform.ts';
import { serveApp } from './app-server.ts';
import { connectTo } from './connect.ts';

/** For `test.use`: the user chooses the company, and each one has a host of its own. */
export const choosingCompany = {
  baseURL: async ({ platform }: { platform: RunningPlatform }, use: (url: string) => Promise<void>) => {
    const connect = connectTo(platform.url);
    const app = await serveApp({
      folder: 'dist/browser',
      fillIn: (environment) => {
        connect(environment);
        delete environment.korvane['tenant'];
        environment.korvane['baseUrl'] = platform.url.replace('localhost', '{{tenant}}.localhost');
      },
    });
    await use(app.url);
    await app.close();
  },
};
