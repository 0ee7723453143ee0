import { FieldType } from '@sdk';
import { page } from 'vitest/browser';
import { press, write } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const { Text } = FieldType;
const name = { type: Text, identifier: 'name', label: 'Name', isRequired: true };
const problem = () => page.getByText('form_error_transition_invalid');

describe('kn-form', () => {
  it('writes each answer into the record of its host, and hands out a copy to store', async () => {
    const { page: host } = await showForm([name]);
    await press('Send');
    await expect.element(problem()).toBeVisible();
    await write('Name', 'Ann');
    expect(host.record()['name']).toBe('Ann');
    await expect.element(problem()).not.toBeInTheDocument();
    await press('Send');
    expect(host.submissions.map(({ data }) => data)).toMatchObject([{ name: 'Ann', _state: 'Sent' }]);
    expect(host.record()._state).toBe('Start');
    expect(host.edits).toEqual([false, true]);
  });
});
