/*
 * Checks two questions that share the identifier 'note' and show under opposite conditions on
 * 'kind', so that one answer has two possible fields. Each run starts on one question, answers the
 * other and goes back.
 */
import { Field, FieldType } from '@sdk';
import { page } from 'vitest/browser';
import { write } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const text = (label: string, more: Partial<Field> = {}): Field => ({
  ...{ type: FieldType.Text, identifier: label, label },
  ...more,
});

const fields = [
  text('kind'),
  text('Plan', { identifier: 'note', showIf: "kind == 'plan'" }),
  text('Report', { identifier: 'note', showIf: "kind != 'plan'" }),
];

it.each(['plan', 'report'])(
  'Two questions for one answer show what the record holds, from %s',
  async (kind) => {
    const { page: host } = await showForm(fields, { record: { kind, note: 'old' } });
    const [first, second] = kind === 'plan' ? ['Plan', 'Report'] : ['Report', 'Plan'];
    await expect.element(page.getByLabelText(first)).toHaveValue('old');
    await write('kind', second.toLowerCase());
    // Compared with the record itself, '' standing for no answer, so the test holds whether or not
    // the old note outlives the switch.
    await expect.element(page.getByLabelText(second)).toHaveValue(String(host.record()['note'] ?? ''));
    await write(second, 'new');
    expect(host.record()['note']).toBe('new');
    await write('kind', kind);
    await expect.element(page.getByLabelText(first)).toHaveValue(String(host.record()['note'] ?? ''));
  },
);
