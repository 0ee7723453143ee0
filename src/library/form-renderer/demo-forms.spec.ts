/*
 * Plays whole workflows on the demo forms in a browser: fill in, send, store, then open the stored
 * record again, often as another user. startWork signs a user in and returns a function that opens
 * a form; the store it hands out saves the one waiting submission and returns the form's record,
 * with which the next form is opened. Other tests open records without answering and compare them
 * before and after.
 */
import { FormData } from '@sdk';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { answerEvery } from '@library/form-engine/testing/every-answer';
import { signInTo } from '@library/form-engine/testing/demo-user';
import { tabStopsIn } from '@library/kit/autofocus/tab-stops';
import { page, userEvent } from 'vitest/browser';
import { choose, press, write } from './testing/fill-in';
import { showForm } from './testing/show-form';

/** Opens the platform's forms as one of its users, and stores what they hand out. */
async function startWork(username: string, ...roles: string[]) {
  const { getForm, recordsOf, providers } = await signInTo(username);
  return async (name: string, record?: FormData) => {
    const definition = await getForm(name);
    const { page: shown, fixture } = await showForm(definition, { roles, record, providers });
    const records = recordsOf(definition.bucket!);
    // Plays the platform's side of sending: it saves what the form handed out and reports the
    // saved record back through done.
    const store = async () => {
      await expect.poll(() => shown.submissions.length).toBe(1);
      // Taken off the list, so that a form can be stored twice and the poll above still finds
      // exactly one.
      const { data, done } = shown.submissions.pop()!;
      done(await records.save(data, { revision: data._rev }));
      await fixture.whenStable();
      return shown.record();
    };
    return { fixture, submissions: shown.submissions, store };
  };
}

it('An inspection goes to the supervisor, comes back and is approved', async () => {
  const inspect = await startWork('inspector', 'Inspector');
  const review = await startWork('supervisor', 'Supervisor');
  const site = { _id: 3, _display: 'West tower' };

  let form = await inspect('site-inspection', { site });
  await press('Save draft');
  expect((await form.store())._state).toBe('Draft');
  await choose('Access and paths', 'Good');
  await choose('Scaffolds', 'Fair');
  await choose('Was a hazard found?', 'yes_label');
  await expect.element(page.getByLabelText('What is dangerous?')).toBeVisible();
  await press('Submit');
  // The draft has been popped by store, so an empty list means that the unanswered question held
  // up this press.
  expect(form.submissions).toEqual([]);
  await choose('Was a hazard found?', 'no_label');
  await press('Submit');
  await write('Remark for the supervisor', 'Windy');
  await press('action_confirm');
  let record = await form.store();
  await expect.element(page.getByRole('term').filter({ hasText: 'Scaffolds' })).toBeVisible();
  await expect.element(page.getByText('Windy')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Submit' })).not.toBeInTheDocument();

  form = await review('site-inspection', record);
  await press('Send back');
  await press('action_confirm');
  await write('What is missing?', 'Which tower?');
  await press('action_confirm');
  record = await form.store();

  form = await inspect('site-inspection', record);
  await press('Submit');
  // 'Windy' from the first round must not come back as the remark of the second.
  await expect.element(page.getByLabelText('Remark for the supervisor')).toHaveValue('');
  await press('action_confirm');
  record = await form.store();
  // Confirmed empty, so the old remark has to leave the record, not just the input.
  expect(record).not.toHaveProperty('remark');

  form = await review('site-inspection', record);
  await choose('Overall', 'Poor');
  await expect.element(page.getByLabelText('Next inspection')).toBeVisible();
  await choose('Overall', 'Good');
  await press('Approve');
  // The answer for access dates from the inspector's first round and has to survive the later
  // saves.
  expect(await form.store()).toMatchObject({ _state: 'Approved', overall: 'good', access: 'good', site });
});

it('An incident is reported with a signature, and its case closed', async () => {
  const report = await startWork('inspector', 'Inspector');
  const close = await startWork('supervisor', 'Supervisor');
  const signature =
    'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==';

  let form = await report('incident-report', { signature });
  await write('What happened?', 'The hook swung');
  await choose('How bad is it?', 'Somebody is hurt');
  await expect.element(page.getByText(/First help/)).toBeVisible();
  // Too short for the form's rule: the press below is refused until the longer answer.
  await write('Who is hurt, and how?', 'A hand');
  await press('Report');
  await expect.element(page.getByText('Please tell a little more')).toBeVisible();
  await write('Who is hurt, and how?', 'A hand of the driver');
  await press('Report');
  const record = await form.store();
  // The test never answers this itself. The form must have filled it in, as a time with zero
  // seconds and no zone.
  expect(record['happenedAt']).toMatch(/^\d{4}-\d\d-\d\dT\d\d:\d\d:00$/);

  form = await close('incident-report', record);
  await press('Close the case');
  await expect.element(page.getByText('validator_value_required')).toBeVisible();
  await write('What was done?', 'New hook');
  await press('Close the case');
  expect(await form.store()).toMatchObject({ _state: 'Closed', title: 'The hook swung', signature });
});

describe('A record that is only looked at stays the same to the last character', () => {
  /** Also when the user goes from field to field. */
  const expectSame = async (open: Awaited<ReturnType<typeof startWork>>, name: string, record: FormData) => {
    // Before the snapshot, so that what this adds to the record is in both strings.
    FormFunctions.amendFormData(record, { identifier: name, version: 1 })._openedAt = 'once';
    // A string also shows a changed order of keys, which comparing objects would let pass.
    const before = JSON.stringify(record);
    const { fixture } = await open(name, record);
    await new Promise((resolve) => setTimeout(resolve, 100));
    tabStopsIn(document.body)[0].focus();
    // Ends when the focus has left the last stop and falls back to the body.
    while (document.activeElement !== document.body) await userEvent.tab();
    // Before the comparison, so that writes made on closing count too.
    fixture.destroy();
    expect(JSON.stringify(record)).toBe(before);
  };

  // Each row is a list of arguments, so the roles need brackets of their own: the first row calls
  // with roles = ['Inspector'].
  it.each([[['Inspector']], [['Supervisor']], [['Visitor']]])('in each state, by %s', async (roles) => {
    const open = await startWork('admin', ...roles);
    const { recordsOf } = await signInTo('admin');
    for (const [bucket, name] of [
      ['inspections', 'site-inspection'],
      ['incidents', 'incident-report'],
    ]) {
      for (const record of await recordsOf(bucket).query()) await expectSame(open, name, record);
    }
  });

  it.each([
    ['Start', 'usual'],
    ['Start', 'odd'],
    ['Gone', 'odd'],
  ] as const)('in the state %s, with every kind of %s answer', async (state, kind) => {
    const { getForm } = await signInTo('admin');
    const open = await startWork('admin', 'Administrator');
    const answers = answerEvery(await getForm('every-field'), kind);
    // The state and the empty history come last, so they win over answers of the same name.
    await expectSame(open, 'every-field', { ...answers, _state: state, _history: [] });
  });
});

it('A form of every kind of field is kept, sent, and opened again', async () => {
  await page.viewport(1200, 900);
  // Also runs after a failure, so later tests get the narrow window back.
  onTestFinished(() => page.viewport(414, 896));
  const open = await startWork('admin', 'Administrator');
  let form = await open('every-field');
  await write('Text', 'one');
  await press('Keep for later');
  let record = await form.store();
  expect(record).toMatchObject({ text: 'one', _state: 'Sent' });

  form = await open('every-field', record);
  await choose('Boots', 'Medium');
  await write('address_input_field_city_label', 'Oslo');
  // Within this loop page is the name of a button and hides the imported page.
  for (const page of ['2', '3', '4']) await press(page);
  await press('Add a tool');
  await write('Tool', 'Saw');
  await write('What will you do?', 'Dig');
  // A locator searches anew at each click, so this is whichever such button is last by then.
  const next = page.getByRole('button', { name: 'action_next' }).last();
  for (const heading of ['Work', 'Tidy up']) {
    await next.click();
    await expect.element(page.getByRole('heading', { name: heading, exact: true })).toBeVisible();
  }
  await press('Send');
  record = await form.store();
  expect(record).toMatchObject({
    text: 'one',
    surveyBoots: 'm',
    address: { city: 'Oslo' },
    toolForms: [{ toolName: 'Saw' }],
    plan: 'Dig',
  });

  await open('every-field', record);
  await expect.element(page.getByLabelText('Tool')).toHaveValue('Saw');
  await expect.element(page.getByRole('heading', { name: 'Tidy up' })).toBeVisible();
});
