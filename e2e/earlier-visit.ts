import { Caller } from '../local-platform/testing/caller.ts';

/** What steers a window of any browser. */
interface Steered {
  goto(path: string): Promise<unknown>;
  evaluate<T>(work: (value: T) => void, value: T): Promise<unknown>;
}

/** Leaves the page as a user's earlier visit would have: signed in, with a project open. */
export async function rememberSignIn(
  page: Steered,
  platformUrl: string,
  { username = 'inspector', project = 'harbour' } = {},
): Promise<void> {
  const caller = new Caller(platformUrl);
  const token = await caller.signIn(username);
  const read = async (path: string) => (await caller.call('GET', `/v0/${path}`, { token })).body as unknown;
  const [user, projects, permissions] = await Promise.all(['me', 'projects', 'me/permissions'].map(read));
  const stored = {
    VeldraTenant: 'default',
    KnToken: token,
    KnExpiresAt: new Date(Date.now() + 3_600_000).toISOString(),
    KnUser: JSON.stringify(user),
    KnUserPermissions: JSON.stringify(permissions),
    VeldraAllowedProjects: JSON.stringify(projects),
    VeldraProject: JSON.stringify((projects as { id: string }[]).find(({ id }) => id === project)),
  };
  // Any file of the application's origin will do.
  await page.goto('/assets/start-page/start-page.css');
  await page.evaluate(
    (entries) => Object.entries(entries).forEach(([key, value]) => localStorage.setItem(key, value)),
    stored,
  );
}
