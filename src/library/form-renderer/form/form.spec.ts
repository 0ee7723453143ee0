/*
 * Drives the whole form in a browser through a host page that holds the record and collects
 * submissions and edited events. The tests play the storing side themselves: a submission stays
 * open until its done or cancel is called, and the form takes no further action on that record
 * before then. Many of them change the record, the answers or the dialog in between, to pin down
 * what the form keeps, forgets or asks again. The last ones check where rules report and how wide
 * the first frame is.
 */
import { Definition, Field, FieldTemplate, FieldType, FormData, ValidatorType } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { press, write } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const { Section, ActionGroup, Text } = FieldType;
const name = { type: Text, identifier: 'name', label: 'Name', isRequired: true };
/**
 * The identifier doubles as the label, so getByLabelText finds the field by it. Unlike 'name'
 * above, these fields may stay blank.
 */
const text = (identifier: string) => ({ type: Text, identifier, label: identifier });

/** Sending asks for a remark. */
const asking: Definition = {
  identifier: 'visit',
  label: 'Visit',
  fields: [
    {
      type: Section,
      label: 'Work',
      transitions: [
        { source: 'Start', target: 'Start', action: 'Keep', actionLabel: 'Keep' },
        { source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send' },
        { source: 'Sent', target: 'Sent', action: 'Send', actionLabel: 'Send' },
      ],
      fields: [
        text('name'),
        { type: ActionGroup, label: 'Sending', showOn: 'Send', fields: [text('remark'), text('hint')] },
      ],
    },
  ],
};

describe('kn-form', () => {
  const problem = () => page.getByText('form_error_transition_invalid');

  it('writes each answer into the record of its host, and hands out a copy to store', async () => {
    const { page: host } = await showForm([name]);
    // The required name is still empty, so this press brings the message and no submission. The
    // list further down holds only the second press.
    await press('Send');
    await expect.element(problem()).toBeVisible();
    await write('Name', 'Ann');
    expect(host.record()['name']).toBe('Ann');
    await expect.element(problem()).not.toBeInTheDocument();
    await press('Send');
    expect(host.submissions.map(({ data }) => data)).toMatchObject([{ name: 'Ann', _state: 'Sent' }]);
    // The new state is in the copy alone. The host's record moves on when done is called, which
    // does not happen here.
    expect(host.record()._state).toBe('Start');
    // One false when the form opens and one true with the first change. Further changes emit
    // nothing, as the value stays true.
    expect(host.edits).toEqual([false, true]);
  });

  it('keeps what an action asks under the finger when an answer brings more questions', async () => {
    // The condition is the answer itself: blank hides the hint, any text shows it.
    const fields = [text('remark'), { ...text('hint'), showIf: 'remark' }];
    await showForm([{ type: ActionGroup, label: 'Sending', showOn: 'Send', fields }]);
    await press('Send');
    const remark = page.getByLabelText('remark');
    const place = () => remark.element().getBoundingClientRect().top;
    await expect.element(remark).toBeVisible();
    const before = place();
    await remark.fill('Late');
    await expect.element(page.getByLabelText('hint')).toBeVisible();
    // Exact equality, so the growing dialog may not shift the field by a single pixel.
    expect(place()).toBe(before);
  });

  it('leads the user to the first thing that is wrong, also in a group that is closed', async () => {
    // Same label, also required, and placed before the real one. Because it is hidden it must not
    // count as wrong, or the user would be led to a field that is not there.
    const hidden = { ...name, identifier: 'other', showIf: 'false' };
    const group = { type: FieldType.Group, label: 'People', fields: [hidden, text('more'), name] };
    await showForm([group]);
    await page.getByRole('banner').filter({ hasText: 'People' }).getByRole('button').click();
    await expect.element(page.getByLabelText('more')).not.toBeVisible();
    await press('Send');
    const question = page.getByRole('group', { name: 'Name: validator_value_required' });
    await expect.element(question).toHaveFocus();
    // Focus alone could also be on something off screen or at the lower edge, so the question has
    // to stand in the upper third of the window.
    expect(question.element().getBoundingClientRect().top).toBeLessThan(innerHeight / 3);
    // Typed without a click: the focus is on the group around the question, and the keys still
    // have to end up in its text box.
    await userEvent.keyboard('Ann');
    await expect.element(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Ann');
    await expect.element(question).not.toBeInTheDocument();
  });

  it('opens nothing over the message that it leads to, before the next key', async () => {
    await showForm([{ type: FieldType.Date, identifier: 'day', label: 'Day', isRequired: true }]);
    // This button belongs to the date picker, so its presence tells whether the picker is open.
    const picker = page.getByRole('button', { name: 'action_clear' });
    await press('Send');
    await expect.element(page.getByRole('group', { name: 'Day: validator_value_required' })).toHaveFocus();
    await expect.element(picker).not.toBeInTheDocument();
    await userEvent.keyboard('{ArrowDown}');
    await expect.element(picker).toBeVisible();
  });

  it('goes on with what was stored', async () => {
    const { page: host, form, fixture } = await showForm([name], { record: { name: 'Ann', own: 1 } });
    const started: FormData[] = [];
    // Subscribed after the form has started, so the list holds only what storing sets off: one
    // start, on the record that the host then has.
    form.workflow.updated.subscribe((record) => started.push(record));
    await press('Send');
    host.submissions[0].done({ ...host.submissions[0].data, name: 'Anna', _seqId: 'V-1' });
    await fixture.whenStable();
    expect(started).toEqual([host.record()]);
    // 'own' belongs to no field of the form and still has to survive the storing.
    expect(host.record()).toMatchObject({ name: 'Anna', own: 1, _state: 'Sent' });
    await expect.element(page.getByLabelText('Name')).toHaveValue('Anna');
    await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Visit (V-1 - Sent)');
  });

  it('brings back what was answered before a later version of the form took its place', async () => {
    const why = { ...text('why'), showIf: "name != 'Ann'" };
    const { page: host, fixture } = await showForm([text('name'), why]);
    await write('why', 'Ladder');
    await write('name', 'Ann');
    // Another object with the same values. The form takes that for the same record under a later
    // version of its definition and keeps the answers it remembers; a differing value would make
    // it forget them.
    host.record.set({ ...host.record() });
    await fixture.whenStable();
    // 'why' is hidden and out of the record, so the 'Ladder' that returns below can only come from
    // the remembered answers.
    expect(host.record()['why']).toBeUndefined();
    await write('name', 'Anna');
    await expect.element(page.getByLabelText('why')).toHaveValue('Ladder');
  });

  it('takes neither answers nor actions while the record is being stored', async () => {
    const { page: host, fixture } = await showForm([name], { record: { name: 'Ann' } });
    await press('Send');
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeDisabled();
    const input = page.getByLabelText('Name').element() as HTMLElement;
    // Focusing an element that cannot take the focus fails silently, so the test looks at who has
    // it afterwards.
    input.focus();
    expect(document.activeElement).not.toBe(input);
    host.submissions[0].cancel();
    await fixture.whenStable();
    await write('Name', 'Anna');
    await press('Send');
    expect(host.submissions[1].data['name']).toBe('Anna');
  });

  it('can only be read while it is disabled', async () => {
    const { page: host } = await showForm([name]);
    host.disabled.set(true);
    // The label is awaited first, since an empty page would also have no text box.
    await expect.element(page.getByText('Name')).toBeVisible();
    await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeDisabled();
  });

  it('asks what an action wants to know, each time anew', async () => {
    const { page: host, fixture } = await showForm(asking, { record: { name: 'Ann', remark: 'old' } });
    await press('Send');
    await write('remark', 'never mind');
    // What was typed goes only with a yes, as when an item or a link is edited.
    await press('action_cancel');
    // 'no_label' declines to throw the text away, so the dialog stays with what was typed. Only
    // 'yes_label' below closes it.
    await press('no_label');
    await expect.element(page.getByLabelText('remark')).toHaveValue('never mind');
    await press('action_cancel');
    await press('yes_label');
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    // The form was untouched before the dialog opened, so giving up the dialog makes it untouched
    // again: the last edited event is false.
    expect([host.submissions, host.record()['remark'], host.edits.at(-1)]).toEqual([[], 'old', false]);

    await press('Send');
    // The record still holds 'old', yet the dialog starts blank.
    await expect.element(page.getByLabelText('remark')).toHaveValue('');
    await write('hint', 'new');
    await press('action_confirm');
    await expect.poll(() => host.submissions).toHaveLength(1);
    // Called without a saved record, so the form goes on with the data that it handed out.
    host.submissions[0].done();
    await fixture.whenStable();
    // An answer that was left blank does not come back from an earlier time.
    expect(host.record()).toMatchObject({ name: 'Ann', hint: 'new', _state: 'Sent' });
    expect(host.record()).not.toHaveProperty('remark');
  });

  it('asks nothing twice when a record that was completed for an action could not be stored', async () => {
    const { page: host, fixture } = await showForm(asking, { record: { name: 'Ann' } });
    await press('Send');
    await write('remark', 'a long story');
    await press('action_confirm');
    await expect.poll(() => host.submissions).toHaveLength(1);
    host.submissions[0].cancel();
    await fixture.whenStable();
    // No action group shows on 'Keep', so the second submission comes without a dialog. Storing it
    // must not drop the remark, which was given for 'Send' and is forgotten only when a 'Send' is
    // stored.
    await press('Keep');
    await expect.poll(() => host.submissions).toHaveLength(2);
    host.submissions[1].done({ ...host.submissions[1].data, _rev: '1' });
    await fixture.whenStable();
    await press('Send');
    await expect.element(page.getByLabelText('remark')).toHaveValue('a long story');
    await press('action_confirm');
    await expect.poll(() => host.submissions).toHaveLength(3);
    expect(host.submissions[2].data['remark']).toBe('a long story');
    host.submissions[2].done();
    await fixture.whenStable();
    // The record is now in 'Sent', where the third transition offers 'Send' once more. That action
    // has been stored, so its remark is gone.
    await press('Send');
    await expect.element(page.getByLabelText('remark')).toHaveValue('');
  });

  it('asks anew for an action once the user has taken what others stored in place of the answers', async () => {
    const { page: host, fixture } = await showForm(asking, { record: { id: 'a', _rev: '1', name: 'Ann' } });
    await press('Send');
    await write('remark', 'a long story');
    await press('action_confirm');
    await expect.poll(() => host.submissions).toHaveLength(1);
    host.submissions[0].cancel();
    // Another _rev and another name make this a different record and not a copy, so the remark
    // kept for the failed action is dropped with the old one.
    host.record.set({ id: 'a', _rev: '2', name: 'Bob', _state: 'Start' });
    await fixture.whenStable();
    await press('Send');
    await expect.element(page.getByLabelText('remark')).toHaveValue('');
  });

  it('asks nothing more about a record once a newer one takes its place', async () => {
    const { page: host } = await showForm(asking, { record: { name: 'Ann' } });
    await press('Send');
    await write('remark', 'late');
    // Nobody closes the dialog here. It has to go by itself, and the remark typed for Ann must not
    // be sent for Bob.
    host.record.set({ name: 'Bob', _state: 'Start' });
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    await expect.element(page.getByLabelText('name')).toHaveValue('Bob');
    expect(host.submissions).toEqual([]);
  });

  it('goes on with what was stored only where it still shows that record', async () => {
    const { page: host, fixture } = await showForm([name], { record: { name: 'Ann' } });
    await press('Send');
    const other = { name: 'Bob', _state: 'Start' };
    host.record.set(other);
    await fixture.whenStable();
    host.submissions[0].done({ ...host.submissions[0].data, _seqId: 'V-1' });
    // toBe asks for the same object: the late answer about Ann may neither replace nor copy the
    // record that shows now.
    expect(host.record()).toBe(other);
    await press('Send');
    expect(host.submissions[1].data).toMatchObject({ name: 'Bob', _state: 'Sent' });
  });

  it('asks once, however often an action is pressed', async () => {
    await showForm(asking);
    const send = page.getByRole('button', { name: 'Send' }).element() as HTMLElement;
    // A busy device hands out both presses before it draws.
    send.click();
    send.click();
    await expect.element(page.getByLabelText('remark')).toBeVisible();
    // One cancel has to be enough. A second dialog from the second press would still be there
    // afterwards.
    await press('action_cancel');
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  });
});

describe('A rule', () => {
  const late = [{ type: ValidatorType.Expression, value: 'from < to', message: 'From must be before to' }];
  const times = [text('from'), text('to')];
  // The same rule and message, but as an ItemExpression it is judged for each shift by itself.
  const shifts = {
    type: FieldType.Repeat,
    identifier: 'shifts',
    itemLabel: 'Shift',
    validators: late.map((rule) => ({ ...rule, type: ValidatorType.ItemExpression })),
    fields: times,
  };
  // Breaks the rule, as 9 is not before 8. In the table case the first shift, 1 to 2, keeps it, so
  // the message must name 'Shift 2', counted from one.
  const wrong = { from: '9', to: '8' };

  it.each<[string, Field, FormData, string]>([
    [
      'a group',
      { type: FieldType.Group, label: 'Time', validators: late, fields: times },
      wrong,
      late[0].message,
    ],
    ['an item', shifts, { shifts: [wrong] }, late[0].message],
    [
      'an item in a table',
      { ...shifts, template: FieldTemplate.HorizontalTableMobile },
      { shifts: [{ from: '1', to: '2' }, wrong] },
      'Shift 2: From must be before to',
    ],
  ])('on %s says what is wrong, and the user is led there', async (_, field, record, message) => {
    const above = Array.from({ length: 30 }, (_, index) => text(`field ${index}`));
    await showForm([field, ...above], { record });
    // The record is wrong from the start, but nothing is said about it before the user tries to
    // send.
    await expect.element(page.getByText('From must be before to')).not.toBeInTheDocument();
    await press('Send');
    // Exact, because the bare message is also a part of 'Shift 2: From must be before to'.
    await expect.element(page.getByText(message, { exact: true })).toBeInViewport();
  });
});

it('is from its first frame on as wide as it stays', async () => {
  // Wider than the 1288 from which the navigation counts the form as wide, so a first frame drawn
  // before the width is known would stand out.
  await page.viewport(1400, 900);
  const widths = new Set<number>();
  let frames = 0;
  const look = () => {
    const width = document.querySelector<HTMLElement>('kn-form h1')?.offsetWidth;
    if (width) widths.add(width);
    // Frames without a heading are not counted and the watch goes on. Once it shows, ten more
    // looks follow the first.
    if (!width || frames++ < 10) requestAnimationFrame(look);
  };
  // Has to run before showForm, or the first frame, the one in question, would be missed.
  look();
  await showForm([text('title')]);
  await expect.poll(() => frames).toBeGreaterThan(9);
  expect([...widths]).toHaveLength(1);
});
