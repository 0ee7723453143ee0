import { loadOnce } from '@library/foundation/load-late';

// What stands between a start and the first page. scripts/join-scripts.mjs joins whatever this file imports.

export const loadScreenProviders = loadOnce(() => import('./screen-providers'));

/** All at once: whoever loses the network on the first page still finds the way home. */
export const loadGuards = loadOnce(async () => {
  const guards = import('../shell/guards/navigation-guards');
  const ahead = import('../content/node/page-ahead');
  return { ...(await guards), ...(await ahead) };
});

export const loadMain = loadOnce(() => import('../shell/main/main').then((file) => file.Main));

export const loadContentNode = loadOnce(() =>
  import('../content/node/content-node').then((file) => file.ContentNode),
);

/** Most projects publish one that welcomes the user. */
export const loadPage = loadOnce(() => import('../content/pages/open-page').then((file) => file.openPage));
