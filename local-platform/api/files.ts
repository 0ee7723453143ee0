/*
 * Stores uploaded files and hands them out again, for the submissions of projects and for users.
 * All files share one map by id, and the place recorded with each ties it to a project, a
 * project's preview or a user. An upload is checked by uploadedFile and entered by store; a
 * download goes through fileAt, which finds a file only at the place asked for. Reading a
 * project's file also needs mayReadFile, which saving a submission uses as well.
 */
import { randomUUID } from 'node:crypto';
import type { Call, Routes } from '../call.ts';
import type { User } from '../content/shapes.ts';
import { answerFile } from '../file-answer.ts';
import { isRecord, readForm, refuse } from '../http.ts';
import type { StoredFile } from '../state.ts';

/** Files of submissions and of users. */
export const fileRoutes: Routes = {
  'POST /v0/projects/:project/form-data/_files': (call) => {
    call.demand('Read', ['projects', call.project.id]);
    return store(call, projectPlace(call));
  },

  'GET /v0/projects/:project/form-data/_files/:file': (call) => {
    call.demand('Read', ['projects', call.project.id]);
    const file = fileAt(call, projectPlace(call), call.params['file']);
    if (!mayReadFile(call, file)) refuse(403, `${call.signedIn.username} may not read the file ${file.id}`);
    return answerFile(call, file);
  },

  'POST /v0/users/:id/files': (call) => {
    const { id } = call.params;
    // One's own files need the right to update oneself, those of others the right to update that
    // user.
    if (id === call.signedIn.id) call.demand('Update', ['me']);
    else call.demand('Update', ['users', id], userOf(call));
    return store(call, `users/${id}`);
  },

  'GET /v0/users/:id/files/:file': (call) => {
    const { id, file } = call.params;
    if (id !== call.signedIn.id) call.demand('Read', ['users', id], userOf(call));
    return answerFile(call, fileAt(call, `users/${id}`, file));
  },
};

/** A file is for who has stored it and for who may read a submission that names it, or has once done so. */
export function mayReadFile(call: Call, { id: file, place, by }: StoredFile): boolean {
  const { project, signedIn, state } = call;
  // The place is tested here too, because saving a submission takes files straight from the map
  // without fileAt.
  if (place !== projectPlace(call)) return false;
  if (by === signedIn.username) return true;
  return project.buckets.some(({ identifier }) =>
    state.documents.list(`${place}/${identifier}`).some((document) => {
      const path = ['projects', project.id, 'buckets', identifier, 'docs', document.id];
      // All revisions are searched, so a file stays readable after a later revision has dropped
      // it.
      const revisions = state.documents.revisions(`${place}/${identifier}`, document.id);
      return revisions.some((answers) => names(answers, file)) && call.may('Read', path, document);
    }),
  );
}

/** Whether a list among the answers, or in its items, has an entry for the file, or a link leads to it. */
function names(answers: object, file: string): boolean {
  // Lists are searched in depth, so { photos: [{ id: "f1" }] } names "f1". A record outside a list
  // counts only if it is an attachment itself; its members are not searched.
  return Object.values(answers).some((answer: unknown) =>
    Array.isArray(answer)
      ? answer.some((item: unknown) => isRecord(item) && (item['id'] === file || names(item, file)))
      : isRecord(answer) && answer['type'] === 'Attachment' && answer['id'] === file,
  );
}

function fileAt(call: Call, place: string, id: string): StoredFile {
  const file = call.state.files.get(id);
  // A file stored elsewhere gets the same answer as one that does not exist.
  return file?.place === place ? file : refuse(404, `There is no file ${id}`);
}

/** The preview of a project has files of its own. */
function projectPlace({ project, params }: Call): string {
  return params['preview'] ? `${project.id}/preview` : project.id;
}

function userOf({ state, params }: Call): User {
  const { id } = params;
  return state.content.users.find((user) => user.id === id) ?? refuse(404, `There is no user ${id}`);
}

async function store(call: Call, place: string): Promise<object[]> {
  const file = await uploadedFile(call);
  // Uploaders can choose ids, and ids are shared by all places, so a taken one is refused rather
  // than overwritten. Nothing is awaited between this test and the set, so two uploads at once
  // cannot both pass.
  if (call.state.files.has(file.id)) refuse(409, `The file ${file.id} is stored already`, { id: file.id });
  call.state.files.set(file.id, { ...file, place, by: call.signedIn.username });
  return [{ id: file.id, name: file.name }];
}

const largestFile = 100 * 1024 * 1024;

async function uploadedFile(call: Call): Promise<Pick<StoredFile, 'id' | 'name' | 'type' | 'bytes'>> {
  const contentType = call.headers['content-type'] ?? '';
  if (!contentType.startsWith('multipart/form-data')) refuse(415, 'Files arrive as multipart forms');
  const parts = [...(await readForm(call.body, contentType))];
  // An empty form has no first part; the empty list then leaves name and file undefined for the
  // test below.
  const [name, file] = parts[0] ?? [];
  if (parts.length !== 1 || !(file instanceof File) || !/^file(-.+)?$/.test(name ?? '')) {
    refuse(400, 'The form must hold one file, named "file" or "file-" and its id');
  }
  if (file.size > largestFile) refuse(413, 'The file is larger than 100 MB');
  // Type and extension must match within the same entry. The file name is lowered before the
  // comparison, so extensions must be listed in lower case.
  const isAllowed = call.state.content.allowedFileTypes.some(
    ({ mimeTypes, extensions }) =>
      mimeTypes.includes(file.type) && extensions.some((one) => file.name.toLowerCase().endsWith(one)),
  );
  if (!isAllowed) refuse(415, `Files such as ${file.name} are not allowed`);
  const bytes = new Uint8Array(await file.arrayBuffer());
  // "file-abc" gives the id "abc", while plain "file" leaves nothing after five characters and
  // gets a random id.
  return { id: name!.slice('file-'.length) || randomUUID(), name: file.name, type: file.type, bytes };
}
