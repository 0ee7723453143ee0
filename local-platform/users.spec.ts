/*
 * Tests the user and company endpoints over HTTP against one platform that runs in the same
 * process. Each test begins with reset content and a fresh administrator token, so changes made by
 * one do not reach the next. The helpers read and put act as that administrator unless given
 * another token, and several tests send back a record they have just read with a few fields
 * altered. Passwords are verified by signing in with them, since answers do not contain them.
 */
import assert from 'node:assert/strict';
import { after, beforeEach, test } from 'node:test';
import { startPlatform } from './platform.ts';
import { Caller } from './testing/caller.ts';

const platform = await startPlatform();
const caller = new Caller(platform.url);
let admin: string;
// The order matters: the token is requested after the reset, so it belongs to the content that the
// test will use.
beforeEach(async () => {
  platform.reset();
  admin = await caller.signIn('admin');
});
after(() => platform.close());

/**
 * Yields only the body, so a refusal is not noticed here but shows up in the assertions that
 * follow.
 */
const read = async (path: string, token = admin) => (await caller.call('GET', `/v0/${path}`, { token })).body;
const put = (path: string, body: object, token = admin) => caller.call('PUT', `/v0/${path}`, { token, body });
const canSignIn = async (username: string, password: string) =>
  (await caller.grant('password', { username, password })).status === 200;

test('who may see and change a few fields leaves the others as they were', async () => {
  const leader = await caller.signIn('leader');
  // Reads the same user twice, as the administrator and as the leader. The first reading is the
  // yardstick for what must survive the leader's change.
  const before = await read('users/2');
  const seen = await read('users/2', leader);
  assert.deepEqual([seen.lastName, seen.email, seen.virtualMfaCode], ['Ilić', undefined, undefined]);
  // The set collapses repeated types, so the assertion is about which types show and not about how
  // many claims there are.
  const types = new Set(seen.claims.map(({ type }: { type: string }) => type));
  assert.deepEqual([...types], ['certificate', 'firstAider', 'machines']);

  const claims = seen.claims.map((claim: { type: string }) =>
    claim.type === 'certificate' ? { ...claim, value: 'cranes' } : claim,
  );
  // The leader sends back only what was visible. The email is missing from that record and from
  // the answer, yet must not be erased in the store.
  const { status, body } = await put('users/2', { ...seen, phone: '1', claims }, leader);
  assert.deepEqual([status, body.phone, body.email], [200, '1', undefined]);
  const expected = before.claims.map((claim: { type: string }) =>
    claim.type === 'certificate' ? { ...claim, value: 'cranes' } : claim,
  );
  // Compared with the administrator's full view, nothing but the phone and the certificate claims
  // may differ, including the claims that the leader never saw.
  assert.deepEqual(await read('users/2'), { ...before, phone: '1', claims: expected });

  for (const [user, change] of [
    ['2', { lastName: 'Ivić' }],
    ['2', { email: 'ivo@elsewhere.example' }],
    ['2', { roles: ['Inspector', 'Administrator'] }],
    ['2', { claims: [] }],
    ['2', { password: 'long-enough-1' }],
    // Another company's.
    ['4', { phone: '1' }],
  ] as const) {
    // Each case starts from a fresh reading, so the one altered field is what brings the 403.
    const record = await read(`users/${user}`, leader);
    assert.equal((await put(`users/${user}`, { ...record, ...change }, leader)).status, 403);
  }
});

test('a record takes the place of the stored one', async () => {
  // Phone and claims are taken out of the record. As a sent record replaces the stored one,
  // leaving them out clears them, whereas a missing password leaves the old one in force, as
  // hasPassword shows.
  const { phone, claims, ...rest } = await read('users/1');
  assert.ok(phone);
  const { body } = await put('users/1', rest);
  assert.deepEqual([body.phone, body.claims, body.hasPassword], [undefined, [], true]);
  const { body: company } = await put('companies/2', { id: '2', name: 'South Cranes', status: 'Active' });
  assert.deepEqual(company, { id: '2', name: 'South Cranes', status: 'Active' });
  const leader = await caller.signIn('leader');
  // The same leader may rename the company but not change its status.
  assert.equal((await put('companies/2', { ...company, status: 'Inactive' }, leader)).status, 403);
  assert.equal((await put('companies/2', { ...company, name: 'West Cranes' }, leader)).status, 200);
});

test('nobody changes what an identity provider manages', async () => {
  const user = await read('users/10');
  assert.deepEqual([user.lockedRoles, user.lockedUnits], [['Visitor'], ['pier-b']]);
  // The first case keeps the locked role and unit and changes the phone, which is free, so it goes
  // through. The others each touch something locked, and get 403 even though an administrator
  // asks.
  const cases: [object, number][] = [
    [{ phone: '1', roles: ['Visitor'], units: ['pier-b'] }, 200],
    [{ lastName: 'Ames' }, 403],
    [{ roles: ['Inspector'] }, 403],
    [{ units: ['yard'] }, 403],
    [{ claims: [] }, 403],
    [{ isActive: false, lastActivationReason: 'hasLeft' }, 403],
    [{ password: 'long-enough-1' }, 403],
  ];
  for (const [change, status] of cases) {
    // The change is passed as the message, so that a failure tells which case it was.
    assert.equal((await put('users/10', { ...user, ...change })).status, status, JSON.stringify(change));
  }
});

test('a new user waits to be made active, or for a password', async () => {
  const add = async (username: string, rest: object) =>
    (
      await caller.call('POST', '/v0/users', {
        token: admin,
        body: { username, roles: ['Visitor'], ...rest },
      })
    ).body;
  const password = 'long-enough-1';
  // Both get a password, but only ann is created active, so bo cannot sign in yet.
  const [ann, bo] = [await add('ann', { password, isActive: true }), await add('bo', { password })];
  assert.deepEqual([ann.hasPassword, ann.password], [true, undefined]);
  assert.deepEqual([await canSignIn('ann', password), await canSignIn('bo', password)], [true, false]);
  // Setting a password for bo, who is still pending, activates the account although the record
  // sent says isActive false.
  assert.equal((await put(`users/${bo.id}`, { ...bo, password: 'long-enough-2' })).body.isActive, true);
  assert.ok(await canSignIn('bo', 'long-enough-2'));
  // User 8 is inactive for another reason than waiting for registration, so a password alone does
  // not activate the account.
  assert.equal((await put('users/8', { ...(await read('users/8')), password })).body.isActive, false);
});

test('a new password for oneself needs the old one', async () => {
  const token = await caller.signIn('inspector');
  const user = await read('me', token);
  const change = { ...user, password: 'long-enough-1' };
  // Without oldPassword the change is refused with its own code, which sets it apart from other
  // malformed input.
  const { status, body } = await put('me', change, token);
  assert.deepEqual([status, body.code], [400, 'InvalidPassword']);
  assert.equal((await put('me', { ...change, oldPassword: 'veldra-demo-1' }, token)).status, 200);
  assert.ok(await canSignIn('inspector', 'long-enough-1'));
  // The record read earlier holds no password, so this request tests nothing but the change of
  // one's own roles.
  assert.equal((await put('me', { ...user, roles: ['Administrator'] }, token)).status, 403);
});

/**
 * Builds the two parts of a bulk upload: the CSV text, and a JSON record with values that go for
 * all rows.
 */
const upload = (path: string, csv: string, common: object) => {
  const body = new FormData();
  body.append('csv', new File([csv], 'users.csv'));
  body.append('json', new File([JSON.stringify(common)], 'json', { type: 'application/json' }));
  return caller.call('POST', `/v0/users/${path}`, { token: admin, body });
};

test('a list of users is read as its template has it, and its faulty rows are told', async () => {
  // The text has a byte order mark, CRLF line ends, and commas inside quotes. A quoted comma
  // separates entries in roles, units and claims, but is plain text in a last name.
  const csv = [
    '\uFEFFUsername,FirstName,LastName,Email,Phone,Password,Roles,Units,Certificate,ClaimType1',
    'ann,Ann,"Lee, jr.",ann@x.example,441632960001,long-enough-1,Inspector,yard,cranes,Operations',
    'bo,Bo,Lee,bo@x.example,,long-enough-1,"Inspector,Supervisor","yard,quay",,"Sydney,Melbourne"',
    'cy,Cy,Lee,cy@x.example,,long-enough-1,Employee,,,',
    'admin,Di,Lee,di@x.example,,long-enough-1,,,,',
  ].join('\r\n');
  const { body } = await upload('bulk', csv, { changePasswordOnNextLogin: true });
  // Errors count the data rows from zero, so 2 and 3 are cy and admin. The username admin is
  // already in use, and the faulty rows do not keep ann and bo from being added.
  assert.deepEqual(
    [body.successCount, body.errors.map(({ index }: { index: number }) => index)],
    [2, [2, 3]],
  );
  const [ann, bo] = [await read('users/username/ann'), await read('users/username/bo')];
  assert.deepEqual([ann.lastName, ann.changePasswordOnNextLogin], ['Lee, jr.', true]);
  // The units come back sorted, not in the order yard, quay in which the file has them.
  assert.deepEqual(
    [bo.roles, bo.units],
    [
      ['Inspector', 'Supervisor'],
      ['quay', 'yard'],
    ],
  );
  // The heading Certificate finds the configured type certificate despite its capital, while
  // ClaimType1 becomes a claim type as written.
  assert.deepEqual(ann.claims, [
    { type: 'certificate', value: 'cranes' },
    { type: 'ClaimType1', value: 'Operations' },
  ]);
});

test('who is invited gets the link as often as it takes, and completes the registration', async () => {
  const invite = (body: object[]) => caller.call('POST', '/v0/users/bulk-invite', { token: admin, body });
  const mails = () => platform.state.mails.filter(({ to }) => to === 'bo@x.example');
  await upload('bulk-invite', 'Email,FirstName\nbo@x.example,Bo\n', { roles: ['Inspector'] });
  // Bo was invited by the upload already, so this is a second invitation, and it counts as a
  // success. The failure at index 1 is ada.
  const { body } = await invite([
    { email: 'bo@x.example', canChangeUsername: false },
    { email: 'ada@harbour-works.example' },
  ]);
  assert.deepEqual([mails().length, body.successCount, body.errors[0].index], [2, 1, 1]);

  // Uses the newest mail. Its token goes into the address, and the request is signed by the
  // application because the invited person cannot sign in yet.
  const link = new URL(mails().at(-1)!.link);
  const address = `/v0/me?token=${link.searchParams.get('token')}`;
  const { body: user } = await caller.signed('GET', address);
  assert.match(user.username, /^invitation_/);
  // No oldPassword is needed, as the address carries a token. The new username is accepted
  // although the second invitation said canChangeUsername false.
  const registration = { ...user, username: 'bo', password: 'long-enough-2' };
  assert.equal((await caller.signed('PUT', address, { body: registration })).status, 200);
  assert.ok(await canSignIn('bo', 'long-enough-2'));
});

test('a malformed body is refused, not stumbled over', async () => {
  // An object in which each of these keys holds 5, a number where a text, a list or an object
  // belongs.
  const five = Object.fromEntries(
    ['id', 'username', 'email', 'password', 'roles', 'claims', 'company', 'name', 'url', 'returnUrl']
      .concat('secret', 'oldPassword', '_history', '_definitionIdentifier')
      .map((key) => [key, 5]),
  );
  const bodies = [undefined, null, 5, 'text', [], [null, 5, [], five], {}, five, { claims: [null] }];
  const addresses = [
    ...['POST users', 'PUT users/2', 'POST users/bulk', 'POST users/bulk-invite', 'PUT me', 'PATCH me'],
    ...['PUT me/virtual-mfa-code', 'POST companies', 'PUT companies/1', 'POST download-tokens'],
    ...['POST oidc/states', 'POST projects/harbour/form-data/samples'],
    'PUT projects/harbour/form-data/samples/1',
  ];
  for (const address of addresses) {
    const [method, path] = address.split(' ');
    for (const body of bodies) {
      const { status } = await caller.call(method, `/v0/${path}`, { token: admin, body });
      // The bulk addresses accept any list with 200, because they report faults by entry.
      // Everything else must end in 400 or 403, so an unhandled error that gives 500 fails the
      // test.
      const isList = path.includes('bulk') && Array.isArray(body);
      const isRight = isList ? status === 200 : status === 400 || status === 403;
      assert.ok(isRight, `${address} ${JSON.stringify(body)}: ${status}`);
    }
  }
});
