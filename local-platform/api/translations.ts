import { readFile } from 'node:fs/promises';
import type { Routes } from '../call.ts';
import { refuse } from '../http.ts';

const dictionaries = new URL('../../src/assets/i18n/', import.meta.url);

/** The translation service: the dictionaries of the build, so that there is one copy. */
export const translationRoutes: Routes = {
  'GET /translations/:application/:file': async ({ params }) => {
    const { file } = params;
    if (!/^[\w-]+\.json$/.test(file)) refuse(404, `There is no dictionary ${file}`);
    const text = await readFile(new URL(file, dictionaries), 'utf8').catch(() => null);
    return JSON.parse(text ?? refuse(404, `There is no dictionary ${file}`)) as unknown;
  },
};
