/*
 * Tests a running platform over HTTP: versions of the content, byte ranges of a file, and sizes of
 * a picture. All tests share one platform, started before them and closed after. The first test
 * publishes into it, so the version names and titles it expects hold only on a fresh start.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startPlatform, type RunningPlatform } from './platform.ts';
import { Caller } from './testing/caller.ts';

let platform: RunningPlatform;
let caller: Caller;
let token: string;
before(async () => {
  platform = await startPlatform();
  caller = new Caller(platform.url);
  token = await caller.signIn('admin');
});
after(() => platform.close());

test('who reads one version of the content goes on with it when the next is published', async () => {
  const address = '/v0/projects/harbour';
  const latest = async (preview: boolean) =>
    (await caller.call('GET', `${address}/versions/latest?preview=${preview}`, { token })).body;
  // Gives the title on a 200 and the bare status otherwise, so that titles and refusals can be
  // compared in one array.
  const titleIn = async (path: string, name?: string) => {
    const headers = name ? { 'x-korvane-content-version': name } : undefined;
    const { status, body } = await caller.call('GET', `${address}${path}/pages/welcome`, { token, headers });
    return status === 200 ? body.title : status;
  };
  const publish = (title: string, path = '') =>
    caller.call('PATCH', `/_local/projects/harbour${path}`, {
      body: { pages: [{ id: 1, identifier: 'welcome', title }] },
    });

  const [first, preview] = [await latest(false), await latest(true)];
  assert.deepEqual(first, { name: '3', version: 3 });
  assert.deepEqual(preview, { name: '4-preview-1', version: 4, preview: 1 });
  // The name exists but belongs to a preview, and this path asks for released content, hence the
  // 404.
  assert.equal(await titleIn('', '4-preview-1'), 404);
  await publish('Next', '/preview');
  assert.equal((await latest(true)).name, '4-preview-2');
  // The second preview is seen only by those who ask for the latest one. The released title is
  // untouched, and the name of the first preview still leads to its old title.
  assert.deepEqual(
    [await titleIn(''), await titleIn('/preview'), await titleIn('/preview', '4-preview-1')],
    ['Welcome to the harbour', 'Next', 'Welcome to the new bridge'],
  );
  // Releasing version 4 overtakes its previews, so both questions now get the same answer. Version
  // 3 stays readable by name, and 5 does not exist.
  await publish('Released');
  assert.deepEqual([await latest(false), await latest(true)], Array(2).fill({ name: '4', version: 4 }));
  assert.deepEqual(
    [await titleIn(''), await titleIn('/preview'), await titleIn('', '3'), await titleIn('', '5')],
    ['Released', 'Released', 'Welcome to the harbour', 404],
  );
});

test('a part of a file can be read alone', async () => {
  const file = `${platform.url}/assets/4`;
  const whole = Buffer.from(await (await fetch(file)).arrayBuffer());
  const last = whole.length - 1;
  // In a file of 100 bytes, last is 99. Then 98-108 is cut to 98-99/100, -5 means the final five
  // bytes, 95-99, and 100- starts behind the end, which gives 416 and an empty body.
  const cases: [string, number, string, Buffer][] = [
    ['bytes=0-7', 206, `bytes 0-7/${whole.length}`, whole.subarray(0, 8)],
    [`bytes=${last - 1}-${last + 9}`, 206, `bytes ${last - 1}-${last}/${whole.length}`, whole.subarray(-2)],
    ['bytes=-5', 206, `bytes ${last - 4}-${last}/${whole.length}`, whole.subarray(-5)],
    [`bytes=${last + 1}-`, 416, `bytes */${whole.length}`, Buffer.alloc(0)],
  ];
  for (const [range, status, place, part] of cases) {
    const response = await fetch(file, { headers: { range } });
    assert.deepEqual([response.status, response.headers.get('content-range')], [status, place]);
    assert.deepEqual(Buffer.from(await response.arrayBuffer()), part);
  }
});

// The drawing measures 800 by 600. A width of 200 gives a height of 200 * 600 / 800 = 150, while
// 2000 does not enlarge it. Width and height together fill the box by slicing. The crop reads as
// left, top, right, bottom: 300 - 100 = 200 wide and 150 - 50 = 100 high.
test('a picture comes in the size that is asked for', async () => {
  for (const [search, size] of [
    ['', 'width="800" height="600" viewBox="0 0 800 600"'],
    ['?w=200', 'width="200" height="150" viewBox="0 0 800 600"'],
    ['?w=2000', 'width="800" height="600" viewBox="0 0 800 600"'],
    [
      '?w=400&h=100&crop=top',
      'width="400" height="100" viewBox="0 0 800 600" preserveAspectRatio="xMidYMin slice"',
    ],
    ['?crop=(100, 50, 300, 150)', 'width="200" height="100" viewBox="100 50 200 100"'],
  ]) {
    const picture = await (await fetch(`${platform.url}/assets/6${search}`)).text();
    assert.ok(picture.includes(size), `${search}: ${picture.slice(0, 160)}`);
  }
});
