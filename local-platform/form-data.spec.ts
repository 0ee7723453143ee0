/*
 * Checks how submissions and their files are stored over HTTP: revisions and conflicts, the
 * separate preview, and who may read a file. One platform serves all tests without a reset, so
 * documents and files stay from one test to the next. The tests therefore depend on their order
 * and use a new file id each.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Document } from './documents.ts';
import { startPlatform, type RunningPlatform } from './platform.ts';
import { Caller } from './testing/caller.ts';
import { sample } from './testing/sample.ts';

const bucket = '/v0/projects/harbour/form-data/samples';
/**
 * Chosen here, because a PUT names the document in its address even when it is new.
 */
const id = '5b0c0f7e-3f0e-4a59-8d5e-6a3b9a1f0001';

let platform: RunningPlatform;
let caller: Caller;
let token: string;
before(async () => {
  platform = await startPlatform();
  caller = new Caller(platform.url);
  token = await caller.signIn('inspector');
});
after(() => platform.close());

/** Without what is stored, as if it were new. */
const put = (text: string, stored?: Document) =>
  caller.call('PUT', `${bucket}/${id}`, {
    token,
    body: { id, ...sample({ text }, stored) },
    headers: stored ? { 'if-match': `"${stored._rev}"` } : {},
  });

test('a document is saved only over the revision that it was based on', async () => {
  const first = await put('Rope');
  assert.equal(first.status, 201);
  assert.equal(first.headers.get('etag'), `"${first.body._rev}"`);
  assert.match(first.body._seqId, /^SAM-\d{4}$/);
  assert.equal(first.body._createdBy, 'inspector');

  const second = await put('Chain', first.body);
  assert.equal(second.status, 200);
  // The base is still the first revision while the second is current, so `basis` refuses. The next
  // save names no base at all, which is refused too because the document exists.
  assert.equal((await put('Wire', first.body)).status, 409);
  assert.equal((await put('Wire')).status, 409);

  const head = await caller.call('HEAD', `${bucket}/${id}`, { token });
  assert.equal(head.headers.get('etag'), `"${second.body._rev}"`);
  const { body: revisions } = await caller.call('GET', `${bucket}/${id}/revisions`, { token });
  // The oldest comes first, and the two refused saves have left nothing behind.
  assert.deepEqual(revisions, [first.body, second.body]);
  const old = await caller.call('GET', `${bucket}/${id}/revisions/${first.body._rev}`, { token });
  assert.equal(old.body.text, 'Rope');
});

test('a submission that somebody overtook is a conflict, not a wrong step', async () => {
  // Inspectors may update only documents that they created, whereas a supervisor may update any in
  // the project.
  const supervisor = await caller.signIn('supervisor');
  const address = '/v0/projects/harbour/form-data/inspections';
  const waiting = await caller.call('GET', `${address}?eq(_state,Submitted)`, { token: supervisor });
  const [document] = waiting.body;
  // The newest step stands at the front of the history.
  const _history = [{ state: 'Submitted', action: 'Approve' }, ...document._history];
  const approve = () =>
    caller.call('PUT', `${address}/${document.id}`, {
      token: supervisor,
      body: { ...document, overall: 'fair', _state: 'Approved', _action: 'Approve', _history },
      headers: { 'if-match': `"${document._rev}"` },
    });
  // The calls run one after the other, and both send the revision fetched above. By the second,
  // the document is already approved, so the step from `Submitted` would be wrong as well; 409
  // shows that the revision decides first.
  assert.deepEqual([(await approve()).status, (await approve()).status], [200, 409]);
});

test('the preview of a project has documents of its own', async () => {
  const preview = bucket.replace('/form-data', '/preview/form-data');
  assert.equal((await caller.call('GET', preview, { token })).status, 403);
  const previewer = await caller.signIn('admin');
  assert.deepEqual((await caller.call('GET', preview, { token: previewer })).body, []);
  // Counts the one document that the first test saved, its two revisions being one document. A
  // test that adds samples must therefore come later.
  assert.equal((await caller.call('GET', `${bucket}/_count`, { token })).body, 1);
});

const files = '/v0/projects/harbour/form-data/_files';

const upload = (id: string, name = 'plan.png', type = 'image/png') => {
  const body = new FormData();
  // The id travels in the name of the form field. The bytes include a zero, a line break and 255,
  // which never occurs in UTF-8, so handling the body as text would damage them.
  body.append(`file-${id}`, new File([new Uint8Array([0, 13, 10, 255])], name, { type }));
  return caller.call('POST', files, { token, body });
};

test('a file comes back byte for byte, by a download token for its address alone', async () => {
  // A refused type stores nothing, so the id `f1` is still free for the next upload.
  assert.equal((await upload('f1', 'tool.exe', 'application/x-msdownload')).status, 415);
  assert.equal((await upload('f1', 'Plan ü.png')).body[0].id, 'f1');
  assert.equal((await upload('f1', 'Plan ü.png')).status, 409);

  const { body } = await caller.call('POST', '/v0/download-tokens', {
    token,
    body: { url: `${platform.url}${files}/f1` },
  });
  // A plain fetch without an access token: the download token in the address has to suffice.
  const response = await fetch(`${platform.url}${files}/f1?_dlt=${body.token}`);
  assert.deepEqual([...new Uint8Array(await response.arrayBuffer())], [0, 13, 10, 255]);
  assert.equal(response.headers.get('content-type'), 'image/png');
  assert.equal((await caller.call('GET', `/v0/projects?_dlt=${body.token}`)).status, 401);
});

test('a file is for who may read the submission that names it, in its own project', async () => {
  const [colleague, visitor] = await Promise.all([caller.signIn('supervisor'), caller.signIn('visitor')]);
  const statusFor = async (token: string, address = files) =>
    (await caller.call('GET', `${address}/f2`, { token })).status;
  await upload('f2');
  // No submission names the file yet, so only the user who uploaded it gets it.
  assert.deepEqual([await statusFor(token), await statusFor(colleague)], [200, 403]);
  const body = sample({ images: [{ id: 'f2', name: 'plan.png' }] });
  // Naming a file that one may not read is refused; otherwise a submission of one's own would open
  // it. The same body is accepted from the uploader.
  assert.equal((await caller.call('POST', bucket, { token: colleague, body })).status, 400);
  assert.equal((await caller.call('POST', bucket, { token, body })).status, 201);
  assert.deepEqual([await statusFor(colleague), await statusFor(visitor)], [200, 403]);
  const elsewhere = files.replace('harbour', 'depot');
  // The supervisor may work in `depot`, where no such file exists, hence 404. The inspector has no
  // rights in that project and gets 403.
  assert.deepEqual([await statusFor(colleague, elsewhere), await statusFor(token, elsewhere)], [404, 403]);
});

test('a linked file is for the same people, but a link to something else opens no file', async () => {
  const colleague = await caller.signIn('supervisor');
  await upload('f3');
  const statusAfter = async (type: string) => {
    const body = sample({ link: { type, id: 'f3', label: 'Plan' } });
    assert.equal((await caller.call('POST', bucket, { token, body })).status, 201);
    return (await caller.call('GET', `${files}/f3`, { token: colleague })).status;
  };
  // `Form` has to go first: the submission with the attachment stays, and would open the file for
  // the other case too.
  assert.deepEqual([await statusAfter('Form'), await statusAfter('Attachment')], [403, 200]);
});
