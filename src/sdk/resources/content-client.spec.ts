/*
 * Checks what ContentClient reads from a project and which addresses it asks for. Some tests read
 * content that the local platform holds; others use watchFetch to supply an answer and look at the
 * recorded requests. The last ones build addresses with a client that has only a base address, so
 * they need no sign-in.
 */
import { Query } from '../query/query';
import { project, signIn } from '../testing/local-platform';
import { json, watchFetch } from '../testing/watch-fetch';
import { Client } from '../transport/client';
import { ContentClient } from './content-client';
import { TenantClient } from './tenant-client';

function contentOf(client: Client, options: { projectId: string; preview: boolean; version?: string }) {
  // The options object is handed over as it is, and a test below changes it afterwards to see
  // whether the client follows.
  return new ContentClient(client, new TenantClient(client), options);
}

it('reads what a project has published', async () => {
  const content = contentOf((await signIn()).client, project);
  expect(await content.getStructure()).toMatchObject({ nodeId: '0' });
  const sites = await content.queryCollection('sites', new Query().eq('name', 'Café & ferry pier'));
  expect(sites).toMatchObject([{ id: 2, code: 'HB-02' }]);
  expect(await content.getForm('site-inspection', 1)).toMatchObject({ version: 1 });
});

it('knows no difference between null and what is absent, but in lists', async () => {
  const { client } = await signIn();
  // The null sits one level down, so the cleaning has to reach into children; the null that is
  // itself an entry of the list stays.
  const [child, shown] = [{ nodeId: '1', roles: null }, { nodeId: '1' }];
  watchFetch(() => json({ nodeId: '0', tags: null, children: [child, null] }));
  expect(await contentOf(client, project).getStructure()).toStrictEqual({
    nodeId: '0',
    children: [shown, null],
  });
});

const published = { projectId: 'p', preview: false };
const preview = { projectId: 'p', preview: true };

// In a preview the form's version number is ignored: getForm('f', 3) asks for the same address as
// getFormVersions('f').
it.each<[string, typeof published, (content: ContentClient) => Promise<unknown>]>([
  ['forms/f', published, (content) => content.getForm('f')],
  ['forms/f/versions/3', published, (content) => content.getForm('f', 3)],
  ['preview/forms/f', preview, (content) => content.getForm('f', 3)],
  ['preview/forms/f', preview, (content) => content.getFormVersions('f')],
  ['versions/12', preview, (content) => content.getVersion('12')],
  ['versions/latest?preview=true&artifact=a', preview, (content) => content.getLatestVersion('a')],
  ['pages?limit(5,0)', published, (content) => content.queryPages(new Query().limit(5))],
])('asks for %s', async (path, options, read) => {
  const { client } = await signIn();
  // A null answer breaks the promises of some reads, so their rejection is swallowed below.
  const fetches = watchFetch(() => json(null));
  // Only the address counts: nothing is published there.
  await read(contentOf(client, options)).catch(() => undefined);
  expect(fetches.requests.map(({ url }) => url)).toEqual([client.buildUrl('projects', 'p') + `/${path}`]);
});

it('follows the application to another project, unless it reads one content version', async () => {
  const { client } = await signIn();
  // A copy, because the project is changed further down and the other cases share the original.
  const options = { ...published };
  const content = contentOf(client, options);
  // Created before the change of project, so it must go on reading 'p' while content moves to 'q'.
  const pinned = content.createVersionedContent('12');
  options.projectId = 'q';
  const fetches = watchFetch(() => json({ nodeId: '0' }));
  await content.getStructure();
  // The pinned version 12 overrules the 11 given by the caller, but the other header passes
  // through.
  await pinned.getStructure({ headers: { 'X-Korvane-Content-Version': '11', 'If-Match': '"a"' } });
  expect(
    fetches.requests.map(({ url, headers }) => [
      new URL(url).pathname,
      headers.get('X-Korvane-Content-Version'),
      headers.get('If-Match'),
    ]),
  ).toEqual([
    ['/v0/projects/q/structure', null, null],
    ['/v0/projects/p/structure', '12', '"a"'],
  ]);
});

it('writes the addresses of artifacts', () => {
  const client = new Client({ baseUrl: 'https://b.example' });
  const content = contentOf(client, preview);
  const url = 'https://b.example/v0/projects/p/versions/12/artifacts/a';
  expect(content.getArtifactUrl('12', 'a')).toBe(url);
  // The slash stays as it is, while the space and the ü are encoded.
  expect(content.getArtifactPatchUrl('12', 'a', 'x/1 ü')).toBe(`${url}/diff?from=x/1%20%C3%BC`);
});

describe('the address of an image', () => {
  const content = contentOf(new Client({ baseUrl: '' }), published);
  const url = 'https://b.example/i.png?a=1&w=9';
  const crop = { x: 10, y: 20, width: 100, height: 200 };

  // A width replaces the w already in the address: 512 is kept, 513 goes up to 768. The crop is
  // written as two corners, so x 10 and width 100 give 10 and 110, y 20 and height 200 give 20 and
  // 220. Relative, data and blob addresses come back untouched.
  it.each([
    [{}, 300, undefined],
    [{ url }, undefined, url],
    [{ url }, 512, 'https://b.example/i.png?a=1&w=512'],
    [{ url }, 513, 'https://b.example/i.png?a=1&w=768'],
    [{ url, crop }, undefined, `${url}&crop=%2810%2C+20%2C+110%2C+220%29`],
    [{ url: 'assets/logo.svg', crop }, 300, 'assets/logo.svg'],
    [{ url: 'data:image/png;base64,AA+/', crop }, 300, 'data:image/png;base64,AA+/'],
    [{ url: 'blob:https://b.example/1', crop }, 300, 'blob:https://b.example/1'],
  ])('of %j, %s wide, is %s', (image, width, expected) => {
    expect(content.buildImageUrl(image, { width })).toBe(expected);
  });
});
