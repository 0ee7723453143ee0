/*
 * Tests checkSubmission against the harbour project, with documents that it must take and
 * documents that it must refuse. A complete inspection serves as the base, and each case overrides
 * a few of its members. The refusals stand in a table, from which one test per row is made.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { harbour } from './content/harbour/project.ts';
import { users } from './content/users.ts';
import type { Refusal } from './http.ts';
import { checkSubmission } from './submission-rules.ts';

const step = (state: string, action: string) => ({ state, action });

const complete = {
  site: { _id: 1, _display: 'Bridge deck' },
  inspectedOn: '2024-02-29',
  access: 'good',
  scaffolds: 'fair',
  hazardFound: false,
};

/**
 * The answers are spread last, so they can replace the workflow members as well as the base
 * answers, even with undefined or null. The only file that exists is the one with the id "stored".
 */
function check(answers: object, username = 'inspector', stored?: object): void {
  const document = {
    id: 'd',
    _definitionIdentifier: 'site-inspection',
    _definitionVersion: 2,
    _state: 'Submitted',
    _action: 'Submit',
    _history: [step('Start', 'Submit')],
    ...complete,
    ...answers,
  };
  const user = users.find((one) => one.username === username)!;
  const hasFile = (id: string) => id === 'stored';
  const context = { project: harbour, bucket: 'inspections', user, hasFile };
  checkSubmission(context, document, stored as undefined);
}

const submitted = { _state: 'Submitted', _history: [step('Start', 'Submit')] };
/**
 * The newest step stands first, and the stored history follows it unchanged.
 */
const approved = {
  _state: 'Approved',
  _action: 'Approve',
  _history: [step('Submitted', 'Approve'), ...submitted._history],
};

// These calls pass by not throwing.
test('takes what the forms produce', () => {
  check({
    workers: 3,
    hazardPhotos: [{ id: 'stored', name: 'a.png' }],
    hazardReference: { type: 'Form', id: 'incident-report', label: 'Report it' },
    followUp: null,
  });
  check({ ...approved, overall: 'good' }, 'supervisor', submitted);
  // The text "three" is no number, yet it is taken because the stored document already holds the
  // same value; the table below has "3" refused where nothing is stored.
  check({ workers: 'three' }, 'inspector', { _state: 'Start', _history: [], workers: 'three' });
  // Made offline in two steps.
  check({ _history: [step('Draft', 'Submit'), step('Start', 'Save')] });
  // Saving a draft may leave the site open, which the table shows refused on submitting.
  check({ _state: 'Draft', _action: 'Save', _history: [step('Start', 'Save')], site: null });
});

/**
 * A row holds the start of the expected message, the overriding answers and, where the defaults do
 * not serve, the username and the stored document.
 */
const refused: [string, object, string?, object?][] = [
  ['The document names no form', { _definitionIdentifier: undefined }],
  ['site-inspection has no field preventDisableBubble', { preventDisableBubble: null }],
  ['workers is no Number', { workers: '3' }],
  ['inspectedOn is no Date', { inspectedOn: '2024-3-1' }],
  [
    'hazardPhotos names the file lost, which never arrived',
    { hazardPhotos: [{ id: 'lost', name: 'a.png' }] },
  ],
  [
    'hazardReference names the file lost, which never arrived',
    { hazardReference: { type: 'Attachment', id: 'lost', label: 'Plan' } },
  ],
  ['site-inspection lacks an answer for site', { site: null }],
  ['site-inspection lacks an answer for hazardDescription', { hazardFound: true }],
  ['site-inspection lacks an answer for severity', { defects: [{ _id: '1', defectKind: 'Plank' }] }],
  ['No action "Submit" leads from Start to Approved', { _state: 'Approved' }],
  ['inspector may not take the action "Approve"', approved, 'inspector', submitted],
  ['No workflow action was taken', {}, 'inspector', submitted],
  ['The history is no list of steps', { _history: 'Submit' }],
  [
    'The history was rewritten',
    { ...approved, _history: [step('Submitted', 'Approve'), step('Start', 'Save')] },
    'supervisor',
    submitted,
  ],
];

// The reason also decides the expected status: 403 where it contains "may not", otherwise 400.
for (const [reason, ...call] of refused) {
  test(`refuses a submission: ${reason}`, () =>
    assert.throws(
      () => check(...call),
      ({ status, message }: Refusal) =>
        message.startsWith(reason) && status === (reason.includes('may not') ? 403 : 400),
    ));
}
