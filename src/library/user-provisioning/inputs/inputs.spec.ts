/*
 * Tests the inputs for roles, units, companies, claims and status in a real browser. Each test
 * starts the provisioning setup, opens one input on a control and then acts on the page as a user
 * would. Most expectations concern the value left in the control, since that must keep what the
 * user may not change. Fakes for services are handed over at the start, before the input is
 * opened.
 */
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { openInput } from '@library/inputs/testing/open-input';
import { ModalService } from '@library/kit/modal/modal.service';
import { UserProvisioningTK } from '../dictionary';
import { UserUpdateContext } from '../user-form-context';
import { InactiveReason } from '../inactive-reason';
import { UserProvisioningProvider } from '../user-provisioning-provider';
import { ErrorType, KnError, KnRequestError } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { ClaimEditorController } from '../claim-editor-controller';
import { startProvisioning, storedUser } from '../testing/provisioning';
import { ClaimEditor } from './claim-editor/claim-editor';
import { CompanyInput } from './company-input/company-input';
import { HierarchyInput } from './hierarchy-input/hierarchy-input';
import { RoleInput } from './role-input/role-input';
import { StatusChange } from './status-change/status-change';

/**
 * Makes a control without a validator: the value comes fourth, and the first place is where a
 * validator would go.
 */
const hold = <Value>(value: Value) => new KnControl<Value>(null, null, null, value);
const chips = () => [...document.querySelectorAll('.kn-chip')].map(({ textContent }) => textContent!.trim());
/**
 * Reads the page anew at each call, so it can be passed to a poll that waits for the options to
 * appear.
 */
const options = () =>
  page
    .getByRole('option')
    .elements()
    .map(({ textContent }) => textContent!.trim());
const remove = () => page.getByTitle(SharedTermsTK.ActionRemove);

describe('kn-role-input', () => {
  it('changes only the roles that one may give, and keeps the others', async () => {
    await startProvisioning();
    // Covers four cases: Staff may be changed, Admin is known but not editable, former is not
    // among the editable roles either, and Viewer is locked.
    const control = hold(['Staff', 'Admin', 'former', 'Viewer']);
    await openInput(RoleInput, { label: 'List', control, lockedRoles: ['Viewer'], editableRoles: ['Staff'] });
    // The locked role has no chip, and the fixed roles come before the editable one.
    expect(chips()).toEqual(['Admin (Office)', 'former', 'Staff']);
    // Three chips but one button: only Staff can be removed.
    expect(remove().elements()).toHaveLength(1);
    await remove().click();
    // Viewer is still in the value although it was never shown.
    expect(control.value).toEqual(['Admin', 'former', 'Viewer']);
    await page.getByRole('combobox').click();
    await expect.poll(options).toEqual(['Staff']);
    await page.getByRole('option').click();
    // Staff does not return to its first place. It now follows the fixed roles and precedes the
    // locked one.
    expect(control.value).toEqual(['Admin', 'former', 'Staff', 'Viewer']);
  });

  it('says what the list as a whole lacks', async () => {
    await startProvisioning();
    // Reports an error only for an empty list, so the message can appear only after the single
    // role is removed.
    const isMissing = ({ value }: { value: string[] }) => (value.length ? null : { message: 'None' });
    const control = new KnControl<string[]>(isMissing as never, null, null, ['Staff']);
    await openInput(RoleInput, { label: 'List', control });
    await remove().click();
    // Marks the control as submitted before the message is expected.
    control.setSubmitted();
    await expect.element(page.getByText('None')).toBeVisible();
  });
});

it('keeps units that cannot be read', async () => {
  const unit = { id: 'quay', label: 'Quay', path: [{ id: 'quay', label: 'Quay' }] };
  // Answers with quay whatever is asked, so gone plays the unit that cannot be read.
  const getUnits = vi.fn(async () => [unit]);
  await startProvisioning({
    providers: [
      { provide: HierarchyUnitLoader, useValue: { getUnits } },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
    ],
  });
  const control = hold(['locked', 'gone', 'quay']);
  await openInput(HierarchyInput, { label: 'List', control, lockedUnits: ['locked'] });
  await expect.element(remove()).toBeVisible();
  // Exactly one request, and the locked unit is not part of it.
  expect(getUnits.mock.calls).toEqual([[['gone', 'quay']]]);
  await remove().click();
  // Removing the one visible unit must not take the two others with it.
  expect(control.value).toEqual(['locked', 'gone']);
});

it('asks for units that did not load once the platform may answer', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const lost = new KnRequestError('', ErrorType.Connection);
  const getUnits = vi.fn(async () => [{ id: 'quay', label: 'Quay', path: [{ id: 'quay', label: 'Quay' }] }]);
  // Only the first call is rejected; the next one gets the unit from the mock's own function.
  getUnits.mockRejectedValueOnce(lost);
  await startProvisioning({
    providers: [
      { provide: HierarchyUnitLoader, useValue: { getUnits } },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
    ],
  });
  await openInput(HierarchyInput, { label: 'List', control: hold(['quay']) });
  // Waits until the first attempt has failed and was logged. An event sent earlier could come
  // before there is a failure to recover from.
  await expect.poll(() => vi.mocked(console.warn).mock.calls).toHaveLength(1);
  // Runs pending effects, so that the failure signal has been dealt with before the event below.
  TestBed.tick();
  // Stands for the user's return to the page, upon which the units are requested again.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(remove()).toBeVisible();
});

it('offers the companies that one may give', async () => {
  const company = { id: '1', name: 'Acme', isPreview: true };
  const queryCompanies = vi.fn<UserProvisioningProvider['queryCompanies']>(async () => [company]);
  await startProvisioning({ platform: { queryCompanies } });
  const control = hold(null);
  await openInput(CompanyInput, { label: 'List', control, editableCompanies: ['1'] });
  await userEvent.type(page.getByRole('combobox'), 'ac');
  // Looks at the last call only, so it does not matter whether a query for the first letter went
  // out before.
  await expect.poll(() => queryCompanies.mock.lastCall).toEqual(['ac', ['1']]);
  await page.getByRole('option').click();
  // The stored name includes the preview label, as it was offered.
  expect(control.value).toMatchObject({ id: '1', name: `${CommonTK.PreviewLabel} - Acme` });
});

it('says why it offers no companies, and asks again', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const queryCompanies = vi.fn<UserProvisioningProvider['queryCompanies']>(async () => [
    { id: '1', name: 'Acme' },
  ]);
  // The first query fails and the second succeeds, so the option at the end can only come from the
  // retry.
  queryCompanies.mockRejectedValueOnce(new KnError('No network'));
  await startProvisioning({ platform: { queryCompanies } });
  await openInput(CompanyInput, { label: 'List', control: hold(null) });
  await userEvent.click(page.getByRole('combobox'));
  // The status joins the error's own message with the label of the retry button.
  await expect.element(page.getByRole('status')).toHaveTextContent(`No network ${SharedTermsTK.ActionRetry}`);
  await page.getByRole('button', { name: SharedTermsTK.ActionRetry }).click();
  await expect.element(page.getByRole('option')).toHaveTextContent('Acme');
});

it('has an input for each claim that one may give, with the values that one may give', async () => {
  await startProvisioning({
    edit: { granted: true, fields: ['claims.region', 'claims.trained', 'claims.languages'] },
  });
  const group = TestBed.inject(ClaimEditorController).buildRoot(
    UserUpdateContext,
    storedUser.claims,
    storedUser,
  )!;
  // Only region is narrowed here. The two other claims have no entry and stay unrestricted.
  await openInput(ClaimEditor as never, {
    control: group,
    editableClaimsValues: [{ type: 'region', values: ['south'] }],
  });
  const labels = [...document.querySelectorAll('label')].map(({ textContent }) => textContent!.trim());
  // The order differs from that of the granted fields above, because the editor follows the
  // configured claims.
  expect(labels).toEqual(['region', 'languages', 'trained']);
  await userEvent.selectOptions(page.getByLabelText('region'), 'South');
  await userEvent.selectOptions(page.getByLabelText('trained'), CommonTK.NoLabel);
  await userEvent.type(page.getByLabelText('languages'), 'Welsh');
  await page.getByRole('option', { name: 'Welsh', exact: false }).click();
  // Each kind keeps its own type of value: the option's id south and not its label, a boolean for
  // No, and a list for the typed language.
  expect(group.value).toEqual({ region: 'south', trained: false, languages: ['Welsh'] });
});

it('asks once before somebody suspended for good is let in again, and again after a refusal', async () => {
  await startProvisioning({
    providers: [{ provide: DataDisplayService, useExisting: KnDataDisplayService }],
  });
  // Resolving with undefined plays a user who declines the question.
  const openConfirm = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(undefined);
  const isActive = hold(false);
  // The stored reason is what makes this activation need a confirmation.
  const user = { ...storedUser, isActive: false, lastActivationReason: InactiveReason.PermanentlySuspended };
  await openInput(StatusChange as never, {
    isActiveControl: isActive,
    lastActivationReasonControl: hold(user.lastActivationReason),
    user,
  });
  const box = page.getByRole('checkbox');
  // Each round clicks once, and the total must equal the number of the round: one question after
  // the first click, two after the second. A doubled question or a remembered refusal would break
  // the count.
  for (const times of [1, 2]) {
    await page.getByText(UserProvisioningTK.UserChangeStatusLabel).click();
    await expect.element(box).not.toBeChecked();
    expect(openConfirm).toHaveBeenCalledTimes(times);
  }
  // After two refusals the control itself is unchanged, not just the box.
  expect(isActive.value).toBe(false);
});
