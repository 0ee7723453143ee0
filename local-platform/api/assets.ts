/*
 * Offers the stored assets in two ways: as records under `/v0/assets`, and as the bytes themselves
 * under `/assets/:id`, the path that each record's `url` names.
 */
import type { Call, Routes } from '../call.ts';
import type { Asset } from '../content/shapes.ts';
import { answerFile } from '../file-answer.ts';
import { refuse } from '../http.ts';
import { scalePicture } from '../scale-picture.ts';

export const assetRoutes: Routes = {
  'GET /v0/assets': (call) => call.select(call.state.content.assets.map(toRecord)),

  'GET /v0/assets/:id': (call) => toRecord(assetOf(call)),
};

/** Browsers load these by themselves, without any header. */
export const assetFileRoutes: Routes = {
  'GET /assets/:id': (call) => {
    const { type, body } = assetOf(call);
    // Only SVG follows the size in the query, as text; other types go out unchanged.
    const shown = type === 'image/svg+xml' ? scalePicture(String(body), call.search) : body;
    return answerFile(call, { type, bytes: Buffer.from(shown) });
  },
};

function assetOf({ state, params }: Call): Asset {
  const { id } = params;
  return state.content.assets.find((one) => one.id === id) ?? refuse(404, `There is no asset ${id}`);
}

/**
 * Leaves the body out, so that lists stay small. The `url` starts with a literal placeholder, not
 * with a host.
 */
function toRecord({ body: _body, ...record }: Asset): object {
  return { ...record, url: `{{platform}}/assets/${record.id}` };
}
