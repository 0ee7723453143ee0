/*
 * Exercises the clients for accounts, tenants, companies, users and the hierarchy. The first group
 * shares one client that never signs in; the later tests take a signed-in client or build a bare
 * one for addresses alone. watchFetch records the requests, and where it is given a function, that
 * function supplies the answers. The other tests rely on records that the local platform holds,
 * such as enrolling, visitor and pier-a.
 */
import { ErrorType } from '../errors/error-type';
import { Query } from '../query/query';
import { connection, project, signIn } from '../testing/local-platform';
import { json, watchFetch } from '../testing/watch-fetch';
import { Client } from '../transport/client';
import { CompaniesClient } from './companies-client';
import { ContentClient } from './content-client';
import { HierarchyClient } from './hierarchy-client';
import { MeClient } from './me-client';
import { TenantClient } from './tenant-client';
import { UsersClient } from './users-client';

describe('before anyone has signed in', () => {
  // Shared by the whole group, so a test that signed it in would change what the others prove.
  const client = new Client(connection);
  const me = new MeClient(client);

  it.each<[string, () => Promise<unknown>]>([
    ['reads the settings of the tenant', () => new TenantClient(client).getSettings()],
    ['prepares a single sign-on', () => new TenantClient(client).getOIDCState('https://a.example/ü', {})],
    ['registers the device', () => client.registerDevice({ id: 'dévice 1' })],
    ['asks for a new password', () => new UsersClient(client).resetPassword('enrolling')],
  ])('%s with a signed request', async (_, call) => {
    const fetches = watchFetch();
    await call();
    expect(fetches.requests).toHaveLength(1);
    // Only the scheme at the start is compared, not the signature behind it.
    expect(fetches.requests[0].headers.get('Authorization')).toMatch(/^KORVANE /);
  });

  it('reads, completes and secures the account that an e-mailed link names', async () => {
    // Has to come first, since it causes the mail whose link carries the token used below.
    await new UsersClient(client).resetPassword('enrolling');
    const mails: { to: string; link: string }[] = await (
      await fetch(`${connection.baseUrl}/_local/mails`)
    ).json();
    // Another test of this group asks for the same mail, so several may be listed; reversing the
    // list makes find take the last one.
    const { link } = mails.reverse().find(({ to }) => to.startsWith('erik@'))!;
    const token = new URL(link).searchParams.get('token')!;

    const user = await me.get(token);
    expect(user.username).toBe('enrolling');
    expect(await me.getPermissions(token)).not.toHaveLength(0);
    // The refused password must not use up the token, because the update after it needs the same
    // one.
    await expect(me.resetPassword({ password: 'short' }, token)).rejects.toMatchObject({
      data: { code: 'PasswordTooShort' },
    });
    expect(await me.update({ ...user, phone: '020 7946 0007' }, token)).toMatchObject({
      phone: '020 7946 0007',
    });
  });

  it('is turned away with a wrong secret', async () => {
    // A copy with another secret, so the shared connection stays as it is for the other tests.
    const stranger = new Client({ ...connection, appSecret: 'guessed' });
    await expect(new TenantClient(stranger).getSettings()).rejects.toMatchObject({ code: 401 });
  });
});

const contentOf = (client: Client) => new ContentClient(client, new TenantClient(client), project);

// The answer is a valid dictionary with status 200 in mind, yet it is no list and has neither id,
// identifier nor fields. A saved company, for instance, fails the record rule for want of an id,
// and that surfaces as a connection error.
it.each<[string, (client: Client) => Promise<unknown>]>([
  ['the user', (client) => new MeClient(client).get()],
  ['the settings of the tenant', (client) => new TenantClient(client).getSettings()],
  ['the projects', (client) => new TenantClient(client).getProjects()],
  ['a project', (client) => new TenantClient(client).getProject('harbour')],
  ['the permissions', (client) => new MeClient(client).getPermissions()],
  ['a saved profile', (client) => new MeClient(client).update({ phone: '1' })],
  ['a saved company', (client) => new CompaniesClient(client).save({ name: 'North Cranes' })],
  ['the latest version', (client) => contentOf(client).getLatestVersion()],
  ['the forms', (client) => contentOf(client).queryForms()],
  ['a form', (client) => contentOf(client).getForm('incident-report')],
])('does not take the JSON of a maintenance page for %s', async (_, read) => {
  const { client } = await signIn();
  // Set up after signing in, so that the sign-in does not receive this answer.
  watchFetch(() => json({ message: 'Back at noon' }));
  await expect(read(client)).rejects.toMatchObject({ type: ErrorType.Connection });
});

it('finds users', async () => {
  const users = new UsersClient((await signIn()).client);
  expect(await users.query(new Query().eq('lastName', "O'Neill"))).toMatchObject([{ username: 'visitor' }]);
  expect(await users.checkEmail('vera@north-cranes.example')).toBe(true);
  expect(await users.checkEmail('nobody@north-cranes.example')).toBe(false);
  // A failing platform must not look like an unknown address: false is kept for the latter, and a
  // 500 rejects.
  watchFetch(() => json({}, 500));
  await expect(users.checkEmail('vera@north-cranes.example')).rejects.toMatchObject({ code: 500 });
});

it('sends lists of users as a form', async () => {
  const users = new UsersClient((await signIn()).client);
  const fetches = watchFetch(() => json({ successCount: 1 }));
  const csv = new File(['username\nann'], 'users.csv', { type: 'text/csv' });
  // The answer names no errors; the client fills in an empty list.
  expect(await users.bulkAddCsv(csv)).toEqual({ successCount: 1, errors: [] });
  await users.bulkInviteCsv(csv, { roles: ['Inspector'] });
  // The requests are in call order: first the plain list, then the invitation with its extra
  // settings, which travel as a file part named json.
  const [plain, extended] = await Promise.all(fetches.requests.map((request) => request.formData()));
  expect([...plain.keys()]).toEqual(['csv']);
  expect(await (extended.get('json') as File).text()).toBe('{"roles":["Inspector"]}');
});

it('opens the file of a user with the token of who asks', () => {
  const client = new Client({ baseUrl: 'https://b.example' });
  // A function, so that the address is built again once the token has been set.
  const url = () => new UsersClient(client).getAttachmentUrl('1', 'a b');
  expect(url()).toBe('https://b.example/v0/users/1/files/a%20b?access_token=');
  // A raw + would be read as a space in a query string, hence %2B.
  client.token = 'a+b';
  expect(url()).toBe('https://b.example/v0/users/1/files/a%20b?access_token=a%2Bb');
});

it('reads units of the hierarchy', async () => {
  const hierarchy = new HierarchyClient((await signIn()).client);
  expect(await hierarchy.getUnits(['pier-a', 'quay'])).toMatchObject([{ id: 'pier-a' }, { id: 'quay' }]);
  // 152 ids, of which only the first and the last exist. Both must be found, in the order asked
  // for, and the unknown ones leave no gaps.
  const many = ['quay', ...Array.from({ length: 150 }, () => crypto.randomUUID()), 'pier-a'];
  expect(await hierarchy.getUnits(many)).toMatchObject([{ id: 'quay' }, { id: 'pier-a' }]);
  expect(await hierarchy.getUnitChildren('quay')).toContainEqual(expect.objectContaining({ id: 'pier-a' }));
  // The params in the options win over the first argument, so the search is for 'pier a'.
  const found = await hierarchy.search({ q: 'nothing' }, { params: { q: 'pier a' } });
  expect(found).toMatchObject([{ id: 'pier-a' }]);
});
