/*
 * Gives tests a view of the platform's requests, mails, files and documents, and lets them set
 * faults and publish content. The handlers work on the same state as the other routes, so what a
 * test sets here takes effect there.
 */
import type { Routes } from '../call.ts';
import type { Fault } from '../faults.ts';
import { Answer, parseJson, refuse } from '../http.ts';
import { oneTimeCode } from '../one-time-code.ts';

/** What tests look at and bring about; no part of the real platform. */
export const controlRoutes: Routes = {
  'GET /_local/requests': ({ state }) => state.requests,

  'GET /_local/mails': ({ state }) => state.mails,

  'GET /_local/files': ({ state }) =>
    [...state.files.values()].map(({ bytes, ...file }) => ({ ...file, size: bytes.length })),

  'GET /_local/files/:id': ({ state, params }) => {
    const file = state.files.get(params['id']) ?? refuse(404, `There is no file ${params['id']}`);
    return new Answer(200, file.bytes, { 'content-type': file.type });
  },

  'GET /_local/documents/:project/:bucket': ({ state, params }) =>
    state.documents.list(`${params['project']}/${params['bucket']}`),

  'GET /_local/one-time-code/:username': ({ state, params }) => {
    // An unknown user and one without a secret end in the same 404.
    const secret = state.user(params['username'])?.mfaSecret;
    return {
      code: secret ? oneTimeCode(secret) : refuse(404, `${params['username']} has no one-time codes`),
    };
  },

  'POST /_local/faults': (call) => {
    // The body may be one fault or a list of them, as flat turns both into a list.
    const faults = [parseJson(call.body)].flat() as Fault[];
    // All faults are tested before the first is added, so one bad entry keeps out the whole list.
    if (!faults.every(({ path }) => typeof path === 'string'))
      refuse(400, 'A fault needs the path of its calls');
    for (const fault of faults) call.state.faults.add(fault);
  },

  /** Publishes content, to previewers alone when the address ends so: the given members replace the present ones. */
  'PATCH /_local/projects/:project': ({ publications, params, json }) =>
    publications.publish(json, Boolean(params['preview'])),

  'DELETE /_local/faults': ({ state }) => state.faults.clear(),
};
