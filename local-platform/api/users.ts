import { randomUUID } from 'node:crypto';
import type { Call, Routes } from '../call.ts';
import type { User } from '../content/shapes.ts';
import { readForm, Refusal, refuse } from '../http.ts';
import { checkPassword } from '../passwords.ts';
import type { State } from '../state.ts';

/** A user as others may see it: without secrets, with the paths of its units. */
export function toUserInfo(user: User, state: State): object {
  const { password, mfaSecret, ...info } = user;
  return {
    ...info,
    hasPassword: Boolean(password),
    isMfaEnabled: Boolean(mfaSecret),
    virtualMfaCode: mfaSecret ? 'set' : null,
    unitPaths: (user.units ?? []).map((unit) => state.unit(unit).path),
  };
}

export const userRoutes: Routes = {
  'GET /v0/users': (call) => call.list(allUsers(call.state), ['users']),

  'GET /v0/users/_count': (call) => call.count(allUsers(call.state), ['users']),

  'GET /v0/users/username/:username': (call) => {
    const { username } = call.params;
    const user = call.state.user(username) ?? refuse(404, `There is no user ${username}`);
    call.demand('Read', ['users', user.id], user);
    return toUserInfo(user, call.state);
  },

  'HEAD /v0/users/emails/:email': ({ state, params }) => {
    if (!findByEmail(state, params['email'])) refuse(404, `Nobody has the address ${params['email']}`);
  },

  'GET /v0/users/:id': (call) => toUserInfo(userOf(call, 'Read'), call.state),

  'GET /v0/users/:id/auth-providers': (call) => {
    const { isExternal } = userOf(call, 'Read');
    const { type, tenant } = (call.state.content.settings['authProviders'] as Record<string, unknown>[])[0];
    return isExternal ? [{ type, tenant, lockedFields: ['email'], lockedStatus: true }] : [];
  },

  'POST /v0/users': (call) => {
    call.demand('Add', ['users'], call.json);
    return toUserInfo(addUser(call, call.json), call.state);
  },

  'PUT /v0/users/:id': (call) => {
    const user = userOf(call, 'Update');
    change(call, user, call.json);
    return toUserInfo(user, call.state);
  },

  'DELETE /v0/users/:id': (call) => {
    const user = userOf(call, 'Delete');
    call.state.content.users = call.state.content.users.filter((one) => one !== user);
  },

  'POST /v0/users/bulk': (call) => {
    call.demand('Add', ['users']);
    return addAll(call, 'user', (record) => addUser(call, record));
  },

  'POST /v0/users/bulk-invite': (call) => {
    call.demand('Invite', ['users']);
    return addAll(call, 'invitation', (record) => invite(call, record));
  },
};

function allUsers(state: State): object[] {
  return state.content.users.map((user) => toUserInfo(user, state));
}

function findByEmail(state: State, email: string): User | undefined {
  return state.content.users.find((user) => user.email?.toLowerCase() === email.toLowerCase());
}

function userOf(call: Call, action: 'Read' | 'Update' | 'Delete'): User {
  const { id } = call.params;
  const user = call.state.content.users.find((one) => one.id === id) ?? refuse(404, `There is no user ${id}`);
  call.demand(action, ['users', id], user);
  return user;
}

type Changes = Partial<User> & { virtualMfaCode?: unknown };

function addUser(call: Call, record: Changes): User {
  const { users } = call.state.content;
  const id = String(Math.max(...users.map((user) => Number(user.id))) + 1);
  const user: User = { id, username: '', roles: [], claims: [], isActive: Boolean(record.password) };
  change(call, user, record);
  users.push(user);
  return user;
}

const changeable = [
  ...[
    'username',
    'firstName',
    'lastName',
    'email',
    'phone',
    'roles',
    'claims',
    'company',
    'units',
    'manager',
  ],
  ...['isActive', 'isMfaOptional', 'changePasswordOnNextLogin', 'canChangeUsername', 'lastActivationReason'],
];

function change({ state, signedIn }: Call, user: User, record: Changes): void {
  const { username = user.username, email, password, isActive = user.isActive } = record;
  if (!username) refuse(400, 'A user needs a username');
  if (![user, undefined].includes(state.user(username))) refuse(400, `The username ${username} is taken`);
  if (email && ![user, undefined].includes(findByEmail(state, email)))
    refuse(400, `The address ${email} is taken`);
  if (password) checkPassword(password);
  if (isActive !== user.isActive) {
    user.lastActivationChangedAt = new Date().toISOString().replace('Z', '+00:00');
    user.lastActivationChangedBy = signedIn.username;
  }
  if (record.virtualMfaCode === null) delete user.mfaSecret;
  const changes = Object.entries(record).filter(([key]) => changeable.includes(key));
  Object.assign(user, Object.fromEntries(changes), password ? { password } : {});
}

function invite(call: Call, record: Changes): void {
  if (!record.email) refuse(400, 'An invitation needs an e-mail address');
  const username = record.username ?? `invitation_${randomUUID()}`;
  const user = addUser(call, { canChangeUsername: true, ...record, username, isActive: false });
  call.state.mailLink(user, 'complete-registration', 'You are invited');
}

/** Takes what it can and says which records it could not take. */
async function addAll(call: Call, kind: string, add: (record: Changes) => unknown): Promise<object> {
  const errors: object[] = [];
  const records = await bulkRecords(call);
  for (const [index, record] of records.entries()) {
    try {
      add(record);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      errors.push({ index, errorMessage: error.message, [kind]: record });
    }
  }
  return { successCount: records.length - errors.length, errors };
}

/** A list, or a form with a CSV file and what all its rows have in common. */
async function bulkRecords(call: Call): Promise<Changes[]> {
  const contentType = call.headers['content-type'] ?? '';
  if (!contentType.startsWith('multipart/')) return call.json as unknown as Changes[];
  const form = await readForm(call.body, contentType);
  const [csv, json] = [form.get('csv'), form.get('json')];
  if (!(csv instanceof File)) refuse(400, 'The form has no part "csv"');
  const common = json instanceof File ? (JSON.parse(await json.text()) as Changes) : {};
  const [header = '', ...rows] = (await csv.text()).split(/\r?\n/).filter(Boolean);
  const columns = header.split(',');
  return rows.map((row) => {
    const cells = row.split(',').map((cell, index) => [columns[index], cell] as const);
    return { ...common, ...Object.fromEntries(cells.filter(([, cell]) => cell)) };
  });
}
