import { loadOnce } from '@library/foundation/load-late';

// What most users open next. scripts/join-scripts.mjs joins whatever this file imports.

export const loadForm = loadOnce(() =>
  import('../content/forms/form-screen/open-form').then((file) => file.openForm),
);

export const loadFormScreen = () => import('../content/forms/form-screen/form-screen');
