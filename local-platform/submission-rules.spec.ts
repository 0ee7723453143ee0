import assert from 'node:assert/strict';
import { test } from 'node:test';
import { harbour } from './content/harbour/project.ts';
import { users } from './content/users.ts';
import { checkSubmission } from './submission-rules.ts';

const step = (state: string, action: string) => ({ state, action });

function check(answers: object, username = 'inspector', stored?: object): void {
  const document = {
    id: 'd',
    _definitionIdentifier: 'site-inspection',
    _definitionVersion: 2,
    _state: 'Submitted',
    _action: 'Submit',
    _history: [step('Start', 'Submit')],
    ...answers,
  };
  const user = users.find((one) => one.username === username)!;
  const hasFile = (id: string) => id === 'stored';
  const context = { project: harbour, bucket: 'inspections', user, hasFile };
  checkSubmission(context, document, stored as undefined);
}

const submitted = { _state: 'Submitted', _history: [step('Start', 'Submit')] };
const approved = {
  _state: 'Approved',
  _action: 'Approve',
  _history: [step('Submitted', 'Approve'), ...submitted._history],
};

test('takes what the forms produce', () => {
  check({
    workers: 3,
    hazardPhotos: [{ id: 'stored', name: 'a.png' }],
    inspectedOn: '2024-02-29',
    followUp: null,
  });
  check(approved, 'supervisor', submitted);
  // Made offline in two steps.
  check({ _history: [step('Draft', 'Submit'), step('Start', 'Save')] });
});

const refused: [string, object, string?, object?][] = [
  ['a field that the form lacks', { preventDisableBubble: null }],
  ['a number as text', { workers: '3' }],
  ['a date that is none', { inspectedOn: '2024-3-1' }],
  ['a file that never arrived', { hazardPhotos: [{ id: 'lost', name: 'a.png' }] }],
  ['a step that does not exist', { _state: 'Approved' }],
  ['a step of another role', approved, 'inspector', submitted],
  ['no step', {}, 'inspector', submitted],
  ['another history', { ...approved, _history: [step('Submitted', 'Approve')] }, 'supervisor', submitted],
];

for (const [what, ...call] of refused) {
  test(`refuses ${what}`, () =>
    assert.throws(() => check(...call), { name: 'Error', status: what.includes('role') ? 403 : 400 }));
}
