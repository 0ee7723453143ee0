/*
 * Checks when a field can be seen, edited and missed. A table of flag combinations opens a form
 * with one empty field and presses Send, and a submission at the host shows whether the blank
 * answer was accepted. A separate test follows a text in a section that is already closed while
 * its condition changes.
 */
import { Field, FieldType } from '@sdk';
import { page } from 'vitest/browser';
import { press, write } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const name: Field = { type: FieldType.Text, identifier: 'name', label: 'Name' };

describe('A field in a form', () => {
  const restricted = { visibleTo: 'Boss' };
  const hidden = { showIf: 'false' };
  const readOnly = { isReadOnly: true };

  // The last column tells whether the blank answer stops the sending. That is so in the 'required'
  // row alone: a field that is read-only, hidden or restricted cannot be filled in, so requiring
  // it must not block the user.
  it.each<[string, Partial<Field>, 'editable' | 'read-only' | 'hidden', boolean]>([
    ['free', {}, 'editable', false],
    ['required', { isRequired: true }, 'editable', true],
    ['read-only', { ...readOnly }, 'read-only', false],
    ['read-only, required', { ...readOnly, isRequired: true }, 'read-only', false],
    ['hidden', { ...hidden }, 'hidden', false],
    ['hidden, required', { ...hidden, isRequired: true }, 'hidden', false],
    ['hidden, read-only, required', { ...hidden, ...readOnly, isRequired: true }, 'hidden', false],
    ['restricted', { ...restricted }, 'hidden', false],
    ['restricted, required', { ...restricted, isRequired: true }, 'hidden', false],
    ['restricted, read-only, required', { ...restricted, ...readOnly, isRequired: true }, 'hidden', false],
    ['restricted, hidden, required', { ...restricted, ...hidden, isRequired: true }, 'hidden', false],
  ])('that is %s', async (_, flags, state, isMissed) => {
    // The user is a Clerk, so visibleTo 'Boss' hides the field in the restricted rows.
    const { page: host } = await showForm([{ ...name, ...flags }], { roles: ['Clerk'] });
    const input = page.getByRole('textbox', { name: 'Name' });
    if (state === 'hidden') await expect.element(input).not.toBeInTheDocument();
    else if (state === 'read-only') await expect.element(input).toBeDisabled();
    else await expect.element(input).toBeEnabled();
    await press('Send');
    expect(host.submissions).toHaveLength(isMissed ? 0 : 1);
  });
});

it('A text that hides in a closed section stays hidden whatever its condition says later', async () => {
  const next = (source: string, target: string) => [{ source, target, action: 'Send' }];
  const help: Field = {
    type: FieldType.Content,
    help: 'Wear boots',
    templateConfig: { hideWhenInactive: true },
  };
  const section = (transitions: Field['transitions'], ...fields: Field[]): Field => ({
    ...{ type: FieldType.Section, transitions, fields },
  });
  // The record stands in 'Sent' with 'Start' behind it, so the first section is closed and the
  // second, which asks the name, is active.
  await showForm(
    {
      identifier: 'visit',
      fields: [
        section(
          next('Start', 'Sent'),
          { ...help, showIf: "name != 'Ann'" },
          { ...help, help: 'Wear gloves', templateConfig: {} },
        ),
        section(next('Sent', 'Done'), name),
      ],
    },
    { record: { _state: 'Sent', _history: [{ state: 'Start', action: 'Send' }] } },
  );
  await write('Name', 'Ann');
  // 'Ann' makes the condition of the boots text false and 'Bob' makes it true again, so from here
  // on only hideWhenInactive keeps the text away.
  await write('Name', 'Bob');
  // The gloves stand in the same closed section without that setting. Seeing them shows that the
  // section is drawn and that the boots are missing for their own reason.
  await expect.element(page.getByText('Wear gloves')).toBeVisible();
  await expect.element(page.getByText('Wear boots')).not.toBeVisible();
});
