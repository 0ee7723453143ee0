import { randomUUID } from 'node:crypto';
import type { Call, Handler, Routes } from '../call.ts';
import { Answer, readForm, refuse } from '../http.ts';
import type { StoredFile } from '../state.ts';

const store: Handler = async (call) => {
  const file = await uploadedFile(call);
  if (call.state.files.has(file.id)) refuse(409, `The file ${file.id} is stored already`, { id: file.id });
  call.state.files.set(file.id, file);
  return [{ id: file.id, name: file.name }];
};

const send: Handler = ({ state, params }) => {
  const file = state.files.get(params['file']) ?? refuse(404, `There is no file ${params['file']}`);
  const disposition = `inline; filename*=UTF-8''${encodeURIComponent(file.name)}`;
  return new Answer(200, file.bytes, { 'content-type': file.type, 'content-disposition': disposition });
};

/** Files of submissions and of users. */
export const fileRoutes: Routes = {
  'POST /v0/projects/:project/form-data/_files': (call) => {
    call.demand('Read', ['projects', call.project.id]);
    return store(call);
  },
  'GET /v0/projects/:project/form-data/_files/:file': send,

  'POST /v0/users/:id/files': (call) => {
    call.demand('Update', ['users', call.params['id']]);
    return store(call);
  },
  'GET /v0/users/:id/files/:file': send,
};

const largestFile = 100 * 1024 * 1024;

async function uploadedFile(call: Call): Promise<StoredFile> {
  const contentType = call.headers['content-type'] ?? '';
  if (!contentType.startsWith('multipart/form-data')) refuse(415, 'Files arrive as multipart forms');
  const parts = [...(await readForm(call.body, contentType))];
  const [name, file] = parts[0] ?? [];
  if (parts.length !== 1 || !(file instanceof File) || !/^file(-.+)?$/.test(name ?? '')) {
    refuse(400, 'The form must hold one file, named "file" or "file-" and its id');
  }
  if (file.size > largestFile) refuse(413, 'The file is larger than 100 MB');
  const isAllowed = call.state.content.allowedFileTypes.some(
    ({ mimeTypes, extensions }) =>
      mimeTypes.includes(file.type) && extensions.some((one) => file.name.toLowerCase().endsWith(one)),
  );
  if (!isAllowed) refuse(415, `Files such as ${file.name} are not allowed`);
  const bytes = new Uint8Array(await file.arrayBuffer());
  return { id: name!.slice('file-'.length) || randomUUID(), name: file.name, type: file.type, bytes };
}
