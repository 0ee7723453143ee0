/*
 * Checks which units a form's rules may set in a hierarchy field, and what happens when they name
 * one that can't be stored. The forms run with the units of a signed-in demo user, and most
 * results are read from submitted data, because sending waits until the units are known.
 */
import { Field, FieldType, HierarchyUnitSelectionMode } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { signInTo } from '@library/form-engine/testing/demo-user';
import { stored } from '@library/inputs/hierarchy/testing/platform-units';
import { page } from 'vitest/browser';
import { showForm } from '../testing/show-form';

const place: Field = { type: FieldType.Hierarchy, identifier: 'place', label: 'Place' };
const near: Field = { type: FieldType.Text, identifier: 'near', label: 'Near' };
const any = { selectionMode: HierarchyUnitSelectionMode.Any };
/**
 * A unit is stored with its path from the top down, here from the quay over the pier to the berth.
 */
const berth1 = stored('quay', 'pier-a', 'berth-1');

const press = (name: string) => page.getByRole('button', { name, exact: false }).last().click();

async function open(fields: Field[], record = {}) {
  const { providers } = await signInTo('inspector');
  const { page: form } = await showForm(fields, { record, providers });
  const send = async () => {
    // It waits until the units are known.
    await page.getByRole('button', { name: 'Send' }).click();
    await expect.poll(() => form.submissions.length).toBeGreaterThan(0);
    // Taking the submission off the list lets a second send wait for its own one.
    const { data, done } = form.submissions.pop()!;
    done();
    return data;
  };
  return { record: form.record, send };
}

describe('A unit that the form computes', () => {
  // Without a selection mode a pier is refused, as it has berths below it. Mode Any accepts it,
  // but neither the ceiling itself nor two units at once.
  it.each<[Partial<Field>, unknown]>([
    [{ autofill: "'berth-1'" }, berth1],
    [{ autofill: "'pier-a'" }, undefined],
    [{ autofill: "'pier-a'", hierarchyConfig: any }, stored('quay', 'pier-a')],
    [{ autofill: "'quay'", hierarchyConfig: { ...any, ceiling: 'quay' } }, undefined],
    [{ autofill: "['berth-1', 'berth-2']", hierarchyConfig: any }, undefined],
  ])('by %j is stored as %j', async (rules, expected) => {
    const { send } = await open([{ ...place, ...rules }]);
    expect((await send())['place']).toEqual(expected);
  });

  it('follows what it is bound to, but leaves a closer answer alone', async () => {
    const { record, send } = await open([near, { ...place, hierarchyConfig: any, bindTo: 'near' }], {
      near: 'quay',
      place: berth1,
    });
    // The berth lies within the quay that near names, so it stays. The yard does not contain it
    // and replaces it, and an unknown name leaves the field empty.
    expect((await send())['place']).toEqual(berth1);
    await page.getByLabelText('Near').fill('yard');
    await expect.poll(() => record()['place']).toEqual(stored('yard'));
    await page.getByLabelText('Near').fill('nowhere');
    expect((await send())['place']).toBeFalsy();
  });

  it('is where the choice begins, and its limit, when there are several', async () => {
    await open([{ ...place, hierarchyConfig: any, bindTo: "['berth-1', 'berth-2']" }]);
    await press('Place');
    // Both berths belong to Pier A, so the choice starts there. Saving the pier itself is refused
    // even in mode Any.
    await expect.element(page.getByRole('combobox', { name: 'Pier' })).toHaveValue('Pier A');
    await press('action_save');
    await expect.element(page.getByText(CommonTK.SelectDescendantUnitMessage)).toBeVisible();
  });
});
