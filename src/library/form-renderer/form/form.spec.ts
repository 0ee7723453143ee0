import { FieldType } from '@sdk';
import { showForm } from '../testing/show-form';

const { Text } = FieldType;
const name = { type: Text, identifier: 'name', label: 'Name', isRequired: true };

describe('kn-form', () => {
  it('writes each answer into the record of its host, and hands out a copy to store', async () => {
    const { page, record, submissions, edits } = await showForm([name]);
    await page.getByRole('button', { name: 'Send' }).click();
    await expect.element(page.getByText('form_error_transition_invalid')).toBeVisible();
    await page.getByLabelText('Name').fill('Ann');
    expect(record()['name']).toBe('Ann');
    await expect.element(page.getByText('form_error_transition_invalid')).not.toBeInTheDocument();
    await page.getByRole('button', { name: 'Send' }).click();
    expect(submissions.map(({ data }) => data)).toMatchObject([{ name: 'Ann', _state: 'Sent' }]);
    expect(record()._state).toBe('Start');
    expect(edits).toEqual([false, true]);
  });
});
