/*
 * Checks how a position field turns typed coordinates, clicks on a map and the place found by the
 * device into one answer. The device is a stub whose locate function a test can delay, reject or
 * replace, so the order of typing and finding is under its control. Most checks compare the inputs
 * on the page with the answer in the host's record, since the two differ as long as a position is
 * incomplete. The later groups cover the time while a search is running and the fields that start
 * a search by themselves.
 */
import { TestBed } from '@angular/core/testing';
import { Field, FieldTemplate, FieldType } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { LocationProviderType } from '@library/foundation/location/location-provider-type';
import { provideDrawnMaps } from '@library/foundation/location/testing/drawn-maps';
import { ToastService } from '@library/kit/toast/toast.service';
import { page, userEvent } from 'vitest/browser';
import { press } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const position = (more: Partial<Field> = {}): Field => ({
  type: FieldType.GeoLocation,
  identifier: 'position',
  label: 'Position',
  visibleFields: ['map', 'latlng'],
  ...more,
});

/**
 * A place from the device carries a zoom, a typed one does not. This tells the two apart in the
 * expected answers.
 */
const here = { lat: 51.5, lng: -0.1, zoom: 15 };
/**
 * Takes the place of the real location provider. A locate that never settles or that rejects
 * stands for a slow device or a refused permission.
 */
const device = (locate = async () => here) => ({
  provide: LocationProvider,
  useValue: { type: LocationProviderType.Korvane, locate },
});

const latitude = page.getByLabelText('geo_location_input_field_latitude_label');
const longitude = page.getByLabelText('geo_location_input_field_longitude_label');

const problem = page.getByText('geo_location_input_error_invalid');

/**
 * The answer is returned as a function because it has to be read anew after each step of a test.
 * The options come last and can add a record, for example.
 */
async function show(field: Field, providers = [device()], options = {}) {
  const { page: host } = await showForm([field], { providers, ...options });
  return { host, answer: () => host.record()['position'] };
}

it('takes two coordinates, not one', async () => {
  const { host, answer } = await show(position());
  await latitude.fill('51.5');
  // One coordinate is no position, so the record stays empty. The message waits until Send is
  // pressed.
  expect(answer()).toBeUndefined();
  await press('Send');
  await expect.element(problem).toBeVisible();
  await longitude.fill('-0.1');
  expect(answer()).toEqual({ lat: 51.5, lng: -0.1 });
  await expect.element(problem).not.toBeInTheDocument();
  // Clearing one coordinate takes the whole answer out of the record, but the other stays in its
  // input, so typing 7 is enough to complete it again.
  await userEvent.clear(latitude);
  expect(answer()).toBeUndefined();
  await expect.element(longitude).toHaveValue('-0.1');
  await latitude.fill('7');
  await press('Send');
  expect(host.submissions[0].data['position']).toEqual({ lat: 7, lng: -0.1 });
});

it('asks for both coordinates where its author names one', async () => {
  // Latitude alone could never make a position, so the input for longitude must show although the
  // definition leaves it out.
  const { answer } = await show(position({ visibleFields: ['lat'], requiredFields: ['lat'] }));
  await latitude.fill('51.5');
  await longitude.fill('-0.1');
  expect(answer()).toEqual({ lat: 51.5, lng: -0.1 });
});

it('takes no place beyond the poles, not even for a draft', async () => {
  const draft = { source: 'Start', target: 'Start', action: 'Draft', actionLabel: 'Draft', validate: false };
  const { page: host } = await showForm(
    {
      identifier: 'visit',
      fields: [{ type: FieldType.Section, transitions: [draft], fields: [position()] }],
    },
    { providers: [device()] },
  );
  // A latitude ends at 90, so 515 gives no position even with a valid longitude beside it.
  await latitude.fill('515');
  await longitude.fill('0');
  // The focus is still inside the field, so nothing is reported yet. Pressing Draft moves it out.
  await expect.element(problem).not.toBeInTheDocument();
  await press('Draft');
  await expect.element(problem).toBeVisible();
  // Draft skips validation, but text that can't be read as a position still stops it, and the
  // record holds no answer.
  expect([host.submissions, host.record()['position']]).toEqual([[], undefined]);
  await latitude.fill('51.5');
  await press('Draft');
  // The longitude of 0 is a real coordinate and must not be taken for an empty input.
  expect(host.submissions[0].data['position']).toEqual({ lat: 51.5, lng: 0 });
});

it('takes the position of the device, and keeps what was typed when there is none', async () => {
  const locate = vi.fn(async () => here);
  const { answer } = await show(position(), [device(locate)]);
  await press('action_geolocate');
  await expect.poll(answer).toEqual(here);
  await expect.element(latitude).toHaveValue('51.5');
  // From here on the device refuses. Its failure must leave the field usable, so that it can still
  // be cleared.
  locate.mockRejectedValue(new Error('Permission denied'));
  await press('action_geolocate');
  await press('action_clear');
  expect(answer()).toEqual({ lat: 0, lng: 0 });
});

describe('while the device looks for its place', () => {
  const send = page.getByRole('button', { name: 'Send' });

  it('actions wait, and what the user answers himself stays', async () => {
    // Keeps the resolve function of each search, so the test decides when the first and the second
    // one end.
    const finds: ((place: typeof here) => void)[] = [];
    const { host, answer } = await show(position(), [device(() => new Promise((find) => finds.push(find)))]);
    await press('action_geolocate');
    await expect.element(send).toBeDisabled();
    await latitude.fill('7');
    await longitude.fill('8');
    // The place arrives after the user has typed both coordinates, and it is dropped in favour of
    // 7 and 8.
    finds[0](here);
    await expect.element(send).toBeEnabled();
    expect(answer()).toEqual({ lat: 7, lng: 8 });
    await press('action_geolocate');
    // Nobody typed during this second search, so its place does replace the 7 and 8 from before.
    finds[1](here);
    await press('Send');
    expect(host.submissions[0].data['position']).toEqual(here);
  });

  it('half a position stays, too', async () => {
    const found = Promise.withResolvers<typeof here>();
    const { answer } = await show(position(), [device(() => found.promise)]);
    await press('action_geolocate');
    await latitude.fill('7');
    found.resolve(here);
    // Send is enabled again when the search is over, so the checks below see the field after the
    // place has arrived.
    await expect.element(send).toBeEnabled();
    await expect.element(latitude).toHaveValue('7');
    await longitude.fill('8');
    expect(answer()).toEqual({ lat: 7, lng: 8 });
  });

  it('actions wait for ten seconds at most, and then say what they go without', async () => {
    // Just the two timeout functions are replaced. With shouldAdvanceTime they also move on with
    // real time, so whatever else waits for a timeout does not hang.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    onTestFinished(() => void vi.useRealTimers());
    // This promise never settles, so nothing but the time limit can release the actions.
    const { host } = await show(position(), [device(() => new Promise(() => undefined))]);
    const warning = vi.spyOn(TestBed.inject(ToastService), 'warning');
    await press('action_geolocate');
    await expect.element(send).toBeDisabled();
    await vi.advanceTimersByTimeAsync(10_000);
    await press('Send');
    expect(host.submissions).toHaveLength(1);
    expect(warning).toHaveBeenCalledWith(CommonTK.LateAnswerMessage);
  });
});

it('keeps map and coordinates in step', async () => {
  // The cast merely satisfies the parameter type of show, which is derived from device.
  const { answer } = await show(position(), [provideDrawnMaps() as ReturnType<typeof device>]);
  await press('action_unlock');
  const map = page.elementLocator(document.querySelector('kn-google-map .frame')!);
  // The drawn map turns pixels into degrees at a tenth: x 100 becomes longitude 10 and y 50
  // latitude 5.
  await map.click({ position: { x: 100, y: 50 } });
  await expect.element(latitude).toHaveValue('5');
  expect(answer()).toEqual({ lat: 5, lng: 10, zoom: 3 });
  await latitude.fill('6');
  // The map follows a typed coordinate after a short pause, hence the waiting check. The zoom of 3
  // from the click stays in the answer.
  await expect.element(map).toHaveTextContent('6, 10');
  expect(answer()).toEqual({ lat: 6, lng: 10, zoom: 3 });
});

describe('asks the device by itself', () => {
  it.each<[string, Partial<Field>, object, unknown]>([
    ['where it should', { autoDetect: true }, {}, here],
    ['where nothing of it shows', { visibleFields: [] }, {}, here],
    [
      'but not for a position that is there',
      { visibleFields: [] },
      { record: { position: { lat: 1, lng: 2 } } },
      { lat: 1, lng: 2 },
    ],
    ['but not for a field of others', { visibleFields: [] }, { record: { _state: 'Gone' } }, undefined],
  ])('%s', async (_, field, options, expected) => {
    const { answer } = await show(position(field), [device()], options);
    // Two of the cases expect that nothing happens, and there is no event to wait for, so a short
    // fixed time has to do.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(answer()).toEqual(expected);
  });

  it('and takes nothing from who types', async () => {
    const found = Promise.withResolvers<typeof here>();
    const { answer } = await show(position({ autoDetect: true }), [device(() => found.promise)]);
    await latitude.fill('7');
    found.resolve(here);
    await expect.element(page.getByRole('button', { name: 'Send' })).toBeEnabled();
    // The 7 alone is no answer, and the place that was found has not filled the gap.
    expect(answer()).toBeUndefined();
    await longitude.fill('8');
    expect(answer()).toEqual({ lat: 7, lng: 8 });
  });

  it('and names the question that nobody sees when there is no place', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    // The type argument keeps the mock typed as one that finds a place, so that it can be told
    // later to resolve with here.
    const locate = vi.fn(async () => Promise.reject<typeof here>(new Error('Permission denied')));
    const { host } = await show(position({ visibleFields: [], isRequired: true }), [device(locate)]);
    await press('Send');
    await expect.element(page.getByText('form_error_question_hidden')).toBeVisible();
    // The device can answer now. The next press looks again and removes the message, and the
    // submission is read after one more.
    locate.mockResolvedValue(here);
    await press('Send');
    await expect.element(page.getByText('form_error_question_hidden')).not.toBeInTheDocument();
    await press('Send');
    expect(host.submissions[0].data['position']).toEqual(here);
  });

  // Required but without any visible part, so the user can't answer it and the device is the sole
  // source.
  const unseen = position({ visibleFields: [], isRequired: true });
  it.each<[string, string, Field]>([
    ['an action', 'Send', { type: FieldType.ActionGroup, showOn: 'Send', fields: [unseen] }],
    [
      'an item',
      'action_add',
      {
        ...{ type: FieldType.Repeat, identifier: 'list', fields: [unseen] },
        template: FieldTemplate.HorizontalTableMobile,
      },
    ],
  ])('once more when the window of %s is confirmed without its place', async (_, opener, field) => {
    vi.spyOn(console, 'error').mockReturnValue();
    const locate = vi.fn(async () => Promise.reject<typeof here>(new Error('Permission denied')));
    const send = { source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send', validate: true };
    const section = { type: FieldType.Section, transitions: [send], fields: [field] };
    await showForm({ identifier: 'visit', fields: [section] }, { providers: [device(locate)] });
    await press(opener);
    // The first confirmation fails on the hidden question and keeps the window open. Once the
    // device answers, confirming again clears the message, and a further press closes the window.
    await press('action_confirm');
    await expect.element(page.getByText('form_error_question_hidden')).toBeVisible();
    locate.mockResolvedValue(here);
    await press('action_confirm');
    await expect.element(page.getByText('form_error_question_hidden')).not.toBeInTheDocument();
    await press('action_confirm');
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  });

  it('to fill in what the user can’t', async () => {
    // Both coordinates are required and read-only, so typing can't repair the missing answer, but
    // the button for the device still can.
    const parts = ['lat', 'lng'];
    const { host } = await show(position({ requiredFields: parts, readOnlyFields: parts, isRequired: true }));
    await press('Send');
    await expect.element(page.getByText('validator_value_required').first()).toBeVisible();
    await press('action_geolocate');
    await expect.element(latitude).toHaveValue('51.5');
    await press('Send');
    expect(host.submissions[0].data['position']).toEqual(here);
  });
});
