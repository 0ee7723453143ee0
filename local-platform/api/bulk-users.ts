/*
 * Adds or invites many users in one call. Each route demands its permission once, then hands
 * addAll a function for a single record. addAll takes the records from a JSON list or from a form
 * with a CSV file and applies that function to them in order. A refused record goes into the error
 * list and the rest carry on, so the answer can report a partial success.
 */
import { randomUUID } from 'node:crypto';
import type { Call, Routes } from '../call.ts';
import { isRecord, parseJson, readForm, Refusal, refuse } from '../http.ts';
import { addUser } from '../users/edit-user.ts';
import { readUsers } from '../users/read-csv.ts';
import { statusOf } from '../users/user-info.ts';

type Values = Record<string, unknown>;

export const bulkUserRoutes: Routes = {
  'POST /v0/users/bulk': (call) => {
    call.demand('Add', ['users']);
    return addAll(call, 'user', (record) => addUser(call, record, 'Add'));
  },

  'POST /v0/users/bulk-invite': (call) => {
    call.demand('Invite', ['users']);
    return addAll(call, 'invitation', (record) => invite(call, record));
  },
};

/** Who was invited already gets the link again. */
function invite(call: Call, record: Values): void {
  const { state } = call;
  const { email } = record;
  if (typeof email !== 'string' || !email) refuse(400, 'An invitation needs an e-mail address');
  const invited = state.userByEmail(email);
  if (invited && statusOf(invited) !== 'Pending') refuse(400, `The address ${email} is taken`);
  // An invitee who is still pending is not added again; the new record's other fields are then
  // ignored.
  const user = invited ?? addUser(call, toInvitation(record, email), 'Invite');
  state.mailLink(user, 'complete-registration', 'You are invited');
}

/** Who may not choose a username goes by the e-mail address. */
function toInvitation(record: Values, email: string): Values {
  // Without a username the flag defaults to true and the name becomes "invitation_" and a UUID.
  // With username "ann" it defaults to false and "ann" stays.
  const canChangeUsername = record['canChangeUsername'] ?? !record['username'];
  const username = record['username'] || (canChangeUsername ? `invitation_${randomUUID()}` : email);
  return { ...record, username, canChangeUsername, isActive: false };
}

/** Takes what it can and says which records it could not take. */
async function addAll(call: Call, kind: string, add: (record: Values) => unknown): Promise<object> {
  const errors: object[] = [];
  const records = await readRecords(call);
  for (const [index, record] of records.entries()) {
    try {
      // refuse throws within the try, so an entry that is no record is listed like any other
      // refusal. add is not awaited and must throw synchronously to be caught here.
      add(isRecord(record) ? record : refuse(400, 'This is no record'));
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      errors.push({ index, errorMessage: error.message, [kind]: record });
    }
  }
  return { successCount: records.length - errors.length, errors };
}

/** A list, or a form with a CSV file and what all its rows have in common. */
async function readRecords(call: Call): Promise<unknown[]> {
  const contentType = call.headers['content-type'] ?? '';
  if (!contentType.startsWith('multipart/')) {
    const records = parseJson(call.body);
    return Array.isArray(records) ? records : refuse(400, 'The body must be a list');
  }
  const form = await readForm(call.body, contentType);
  const [csv, json] = [form.get('csv'), form.get('json')];
  if (!(csv instanceof File)) refuse(400, 'The form has no part "csv"');
  const common = json instanceof File ? parseJson(await json.text()) : {};
  if (!isRecord(common)) refuse(400, 'The part "json" must be a record');
  // The row comes last, so its own fields win over the common ones.
  return readUsers(await csv.text(), call.state.content.claims).map((user) => ({ ...common, ...user }));
}
