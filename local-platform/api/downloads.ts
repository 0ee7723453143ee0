import { randomUUID } from 'node:crypto';
import type { Routes } from '../call.ts';
import { refuse } from '../http.ts';

/** Browsers open addresses without headers: a token for just that address takes their place. */
export const downloadRoutes: Routes = {
  'POST /v0/download-tokens': (call) => {
    const { url } = call.json;
    if (typeof url !== 'string' || !URL.canParse(url))
      refuse(400, 'A download token is for one whole address');
    const token = randomUUID();
    const path = new URL(url).pathname;
    call.state.tickets.set(`download ${token}`, { path, username: call.signedIn.username });
    return { token };
  },
};
