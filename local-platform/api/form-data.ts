/*
 * Lists, counts, shows and saves the documents in a project's buckets. nameOf builds the name
 * under which the store keeps a bucket, documentsPath the path on which permissions are checked.
 * Reads of one document or its revisions pass through latest, which demands Read; POST and PUT
 * both end in save. Revisions travel in the ETag and If-Match headers, so that a caller can say
 * which one a change builds on.
 */
import type { Call, Routes } from '../call.ts';
import { toCsv } from '../csv.ts';
import type { Document } from '../documents.ts';
import { Answer, refuse } from '../http.ts';
import { checkSubmission } from '../submission-rules.ts';
import { mayReadFile } from './files.ts';

/** The submissions of a project. */
export const formDataRoutes: Routes = {
  'GET /v0/projects/:project/form-data/:bucket': (call) => {
    const documents = call.list(call.state.documents.list(nameOf(call)), documentsPath(call));
    return call.search.get('_format') === 'csv' ? toCsv(documents) : documents;
  },

  'GET /v0/projects/:project/form-data/:bucket/_count': (call) =>
    call.count(call.state.documents.list(nameOf(call)), documentsPath(call)),

  'GET /v0/projects/:project/form-data/:bucket/:id': (call) => withRevision(latest(call)),

  'GET /v0/projects/:project/form-data/:bucket/:id/revisions': (call) => {
    // The call to latest matters for its check: it demands Read before any revision is given out.
    const { id } = latest(call);
    return call.state.documents.revisions(nameOf(call), id);
  },

  'GET /v0/projects/:project/form-data/:bucket/:id/revisions/:revision': (call) => {
    const { id } = latest(call);
    const { revision } = call.params;
    const found = call.state.documents.revisions(nameOf(call), id).find(({ _rev }) => _rev === revision);
    return found ?? refuse(404, `${id} has no revision ${revision}`);
  },

  'POST /v0/projects/:project/form-data/:bucket': (call) => save(call, call.json),

  'PUT /v0/projects/:project/form-data/:bucket/:id': (call) => {
    const { id } = call.params;
    if (call.json['id'] !== id) refuse(400, `The document must carry the id ${id} of its address`);
    return save(call, call.json);
  },
};

function save(call: Call, document: Record<string, unknown>): Answer {
  const { state, project, params, signedIn: user } = call;
  const bucket = nameOf(call);
  const id = String(document['id']);
  // What is stored decides, not the method: a POST with a known id is an update and needs that
  // permission.
  const stored = state.documents.find(bucket, id);
  if (stored) call.demand('Update', documentsPath(call, id), stored);
  else call.demand('Add', documentsPath(call), document);

  const base = expectedRevision(call);
  state.documents.basis(bucket, id, base);
  // A file the user may not read counts as absent, just like an unknown id.
  const hasFile = (id: string) => {
    const file = state.files.get(id);
    return Boolean(file && mayReadFile(call, file));
  };
  // Comes before the save, so a refused submission leaves no new revision behind.
  checkSubmission({ project, bucket: params['bucket'], user, hasFile }, document, stored);
  const saved = state.documents.save(bucket, document, { username: user.username, base });
  return withRevision(saved, stored ? 200 : 201);
}

function expectedRevision(call: Call): string | undefined {
  const header = call.headers['if-match'];
  if (header === undefined) return undefined;
  // The text "2-ab" in double quotes gives 2-ab; an asterisk, a weak tag or a list does not match
  // and is refused.
  const [, revision] = /^"([^"]+)"$/.exec(header) ?? [];
  return revision ?? refuse(400, `If-Match must be one revision in double quotes, not ${header}`);
}

function latest(call: Call): Document {
  const { id } = call.params;
  const document = call.state.documents.revisions(nameOf(call), id).at(-1)!;
  call.demand('Read', documentsPath(call, id), document);
  return document;
}

function withRevision(document: Document, status = 200): Answer {
  // The quotes are part of the ETag format, and expectedRevision insists on them when the value
  // comes back.
  return new Answer(status, document, { etag: `"${document._rev}"` });
}

/** The preview of a project has submissions of its own. */
function nameOf({ project, params }: Call): string {
  const { bucket, preview } = params;
  if (!project.buckets.some(({ identifier }) => identifier === bucket))
    refuse(404, `There is no bucket ${bucket}`);
  // Bucket "b" of project "p" is "p/b", and "p/preview/b" in the preview. mayReadFile builds the
  // same names on its own, so the two must stay in step.
  return [project.id, ...(preview ? ['preview'] : []), bucket].join('/');
}

function documentsPath({ project, params }: Call, ...id: string[]): string[] {
  return ['projects', project.id, 'buckets', params['bucket'], 'docs', ...id];
}
