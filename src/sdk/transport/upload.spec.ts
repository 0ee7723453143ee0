/*
 * Uploads files through a signed-in client and checks progress, abort, renewal of the token,
 * patience and failures. Most tests talk to the local platform, with faults set on the path of the
 * upload. The one about patience replaces the `send` of XMLHttpRequest and the timers instead, so
 * that minutes pass at once.
 */
import { ErrorType } from '../errors/error-type';
import { anyAnswer, causeFault, signIn, webPage } from '../testing/local-platform';
import type { UploadOptions, UploadProgress } from './request-options';

const megabyte = 1024 * 1024;

function textFile(size: number): File {
  return new File([new Uint8Array(size)], 'notes.txt', { type: 'text/plain' });
}

/** Each test has an address of its own, so that it meets no other one's faults. */
async function prepare(project = 'harbour') {
  const { client, storage } = await signIn();
  const url = client.buildUrl('projects', project, 'form-data', '_files');
  const path = new URL(url).pathname;
  const upload = (size: number, options?: UploadOptions) => client.upload(textFile(size), url, options);
  return { client, storage, path, upload };
}

it('reports its progress and names the stored file', async () => {
  const { upload } = await prepare();
  const id = crypto.randomUUID();
  const progress: UploadProgress[] = [];
  const result = await upload(20 * megabyte, { id, onProgress: (report) => progress.push(report) });
  // The result repeats the last progress reported and adds the identifier that the caller chose.
  expect(result).toEqual({ ...progress.at(-1), id });
  expect(result.done).toBe(result.total);
  // What is counted is the whole multipart form, which is larger than the file in it.
  expect(result.total).toBeGreaterThan(20 * megabyte);
});

it('gives the file back as it was', async () => {
  const { client } = await signIn();
  const url = client.buildUrl('projects', 'harbour', 'form-data', '_files');
  const { id } = await client.upload(new File(['%PDF'], 'plan.pdf', { type: 'application/pdf' }), url);
  const file = await client.get<Blob>(`${url}/${id}`, anyAnswer);
  expect([file.type, await file.text()]).toEqual(['application/pdf', '%PDF']);
});

it('can be aborted half-way', async () => {
  const { path, upload } = await prepare('depot');
  await causeFault(path, { delay: 2000 });
  const controller = new AbortController();
  let sent = 0;
  const onProgress = ({ done, total }: UploadProgress) => {
    sent = done / total;
    // The first report aborts the upload while part of the 20 megabytes is still unsent, hence a
    // share between 0 and 1.
    controller.abort();
  };
  const uploading = upload(20 * megabyte, { signal: controller.signal, onProgress });
  await expect(uploading).rejects.toMatchObject({ name: 'AbortError', message: 'Upload aborted' });
  expect(sent).toBeGreaterThan(0);
  expect(sent).toBeLessThan(1);
});

it('is not sent when it was aborted while the token was renewed', async () => {
  const { storage, upload } = await prepare();
  // Forces a renewal before the upload, which leaves time to abort while no transfer exists yet.
  storage.expiresAt = null;
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send');
  const controller = new AbortController();
  const uploading = upload(1, { ...anyAnswer, signal: controller.signal });
  controller.abort();
  await expect(uploading).rejects.toMatchObject({ name: 'AbortError' });
  expect(send).not.toHaveBeenCalled();
});

it('is sent again with a new token when the platform refuses the old one', async () => {
  const { storage, upload } = await prepare();
  // The refresh token stays good, so the refusal leads to a renewal and one more attempt.
  storage.token = 'revoked';
  await expect(upload(1)).resolves.toHaveProperty('id');
  expect(storage.token).not.toBe('revoked');
});

// With the usual 30,000 ms, one photo of 410,000 bytes gets 410,000 / 4 = 102,500 ms more, 132,500
// in all: 50,000 fits, 150,000 does not. Four photos share the line and get 4 × 102,500 + 30,000 =
// 440,000. A patience of the caller's own counts alone, so 30,000 ends before 50,000.
it.each<[number, number, UploadOptions, string]>([
  [1, 50_000, {}, 'arrive'],
  [1, 150_000, {}, 'are given up'],
  [4, 150_000, {}, 'arrive'],
  [1, 50_000, { patience: 30_000 }, 'are given up'],
])(
  'waits for what the device still has to send: %i photos, answered after %i ms with %j, %s',
  async (count, delay, options, outcome) => {
    const { client } = await signIn();
    // Comes after signing in, which needs real timers.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    // Reports everything as sent at once and lets the answer follow after the delay, as when the
    // bytes still lie in the device.
    const send = vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (
      this: XMLHttpRequest,
    ) {
      const sent = { loaded: 410_000, total: 410_000 };
      this.upload.dispatchEvent(new ProgressEvent('progress', sent));
      // Both are read-only getters of the prototype; own properties hide them from the code that
      // reads the answer.
      Object.defineProperties(this, { status: { value: 201 }, responseText: { value: '{"id":"photo"}' } });
      setTimeout(() => this.dispatchEvent(new ProgressEvent('load')), delay);
    });
    const uploads = Array.from({ length: count }, () =>
      client.upload(textFile(410_000), client.buildUrl('files'), options),
    );
    // Takes up a rejection before the clock moves, else it would go unhandled while the timers
    // advance.
    const end = Promise.all(uploads).then(
      () => 'arrive',
      () => 'are given up',
    );
    // Each upload fetches its token first. Time may move only when all are on the line, or the sum
    // of their bytes would be too small.
    await vi.waitUntil(() => send.mock.calls.length === count);
    await vi.advanceTimersByTimeAsync(delay);
    expect(await end).toBe(outcome);
  },
);

it('fails when the file is stored already, although the answer names it', async () => {
  const { upload } = await prepare();
  const { id } = await upload(1);
  // The status is judged before the identifier is read, so a 409 fails whatever its body holds.
  await expect(upload(1, { id })).rejects.toMatchObject({ type: ErrorType.Conflict, code: 409 });
});

// A lost connection rejects with the bare event of the transfer, which is why its type is "error"
// and no `ErrorType`.
it.each([
  ['a gateway page', webPage(502), { message: 'Bad Gateway', code: 502 }],
  ['a web page in place of the stored file', webPage(), { type: ErrorType.Connection }],
  ['a success that names no file', { status: 200, body: {} }, { type: ErrorType.Connection }],
  ['a status of a delivery network', webPage(522), { message: 'Bad Gateway', code: 502 }],
  ['a lost connection', { drop: 'halfway', times: 99 }, { type: 'error' }],
])('fails on %s', async (_, fault, failure) => {
  const { client } = await signIn();
  const url = client.buildUrl('users', crypto.randomUUID(), 'files');
  await causeFault(new URL(url).pathname, fault);
  await expect(client.upload(textFile(megabyte), url)).rejects.toMatchObject(failure);
});
