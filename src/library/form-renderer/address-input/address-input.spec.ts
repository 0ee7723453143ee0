/*
 * Runs the address input inside a whole form in the browser and checks the record that comes out
 * of it. The show helper stores an address, draws the form with a drawn map service, and returns a
 * function that reads the current answer. Tests that need a form without that service call
 * showForm themselves. Answers that come from a lookup are polled, because they arrive after the
 * press or click that asks for them.
 */
import { TestBed } from '@angular/core/testing';
import { Field, FieldType, KnError } from '@sdk';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { provideDrawnMaps } from '@library/foundation/location/testing/drawn-maps';
import { page, userEvent } from 'vitest/browser';
import { InputTK } from '../dictionary';
import { press } from '../testing/fill-in';
import { showForm } from '../testing/show-form';

const lines = ['address1', 'address2', 'city'];
/**
 * What a test passes is spread last, so its visibleFields replace the three lines instead of
 * adding to them.
 */
const address = (more: Partial<Field> = {}): Field => ({
  type: FieldType.Address,
  identifier: 'address',
  label: 'Address',
  visibleFields: lines,
  ...more,
});
/**
 * Locators look up their element when they are used, so they can be made here before there is a
 * form.
 */
const [line1, line2, city] = ['line_one', 'line_two', 'city'].map((name) =>
  page.getByLabelText(`address_input_field_${name}_label`),
);

async function show(field: Field, stored?: object) {
  const options = { record: { address: stored }, providers: [provideDrawnMaps()] };
  const { page: host } = await showForm([field], options);
  // The answer is a function so that each call, and each round of expect.poll, reads the record
  // afresh.
  return { host, answer: () => host.record()['address'] };
}

it('gathers the lines, without blank ones', async () => {
  const { answer } = await show(address(), { venue: 'Hall 3', formattedAddress: 'Oslo', city: 'Oslo' });
  await line1.fill('5 Quay');
  // Typing drops formattedAddress, which no longer fits the lines, while venue stays although no
  // line shows it.
  expect(answer()).toEqual({ venue: 'Hall 3', address1: '5 Quay', city: 'Oslo' });
  await line1.fill(' ');
  await userEvent.clear(city);
  // Once the lines are blank the whole answer goes, and venue alone does not keep it.
  expect(answer()).toBeUndefined();
});

it.each(['5 Quay, Oslo', { formattedAddress: '5 Quay, Oslo' }])(
  'shows an address that was kept as one text, and keeps it beside what is typed: %j',
  async (stored) => {
    const { answer } = await show(address(), stored as object);
    await expect.element(line1).toHaveValue('5 Quay, Oslo');
    // Showing the text on the first line must not rewrite the record. Only the edit below turns it
    // into address1.
    expect(answer()).toEqual(stored);
    await city.fill('Oslo');
    expect(answer()).toEqual({ address1: '5 Quay, Oslo', city: 'Oslo' });
  },
);

it('keeps an address that was kept as one text beside a postcode, where nothing else is shown', async () => {
  const { answer } = await show(address({ visibleFields: ['postcode'] }), {
    formattedAddress: '5 Quay, Oslo',
  });
  const postcode = page.getByLabelText('address_input_field_postcode_label');
  // The old text must not land in the postcode just because that is the only box. It reaches the
  // record as address1 with the first edit.
  await expect.element(postcode).toHaveValue('');
  await postcode.fill('0150');
  expect(answer()).toEqual({ address1: '5 Quay, Oslo', postcode: '0150' });
});

it('keeps lines that can only be read beside those that are edited', async () => {
  const { answer } = await show(address({ readOnlyFields: ['city'] }), { city: 'Oslo' });
  await expect.element(city).toBeDisabled();
  await line1.fill('5 Quay');
  expect(answer()).toEqual({ address1: '5 Quay', city: 'Oslo' });
});

// A position can be turned into text, as '5, 10' in the marker test below. Zeros must not become
// such a text on the first line.
it('names no place by a position that was cleared', async () => {
  await show(address(), { lat: 0, lng: 0 });
  await expect.element(line1).toHaveValue('');
});

// With the service the position becomes a city name. Without it the coordinates themselves are
// written as text into city, the first of the two parts.
it.each([
  ['with a maps service', [provideDrawnMaps()], { city: 'Oslo', lat: 59.9 }],
  ['without one', [], { city: '59.9, 10.7', lat: 59.9 }],
])('that can only be read is recorded from the device, %s', async (_, providers, expected) => {
  const coords = { latitude: 59.9, longitude: 10.7 } as GeolocationCoordinates;
  const find = vi.spyOn(navigator.geolocation, 'getCurrentPosition');
  find.mockImplementation((take) => take({ coords } as GeolocationPosition));
  const parts = ['city', 'postcode'];
  const field = address({ visibleFields: parts, requiredFields: parts, readOnlyFields: parts });
  const { page: host } = await showForm([field], { providers });
  await press('Send');
  await expect.element(page.getByText('validator_value_required')).toBeVisible();
  await press('action_geolocate');
  await expect.poll(() => host.record()['address']).toMatchObject(expected);
  await press('Send');
  // Send was pressed twice, so a single submission also shows that the first press was held back.
  expect(host.submissions).toHaveLength(1);
});

it('wants more than a blank in a required line', async () => {
  const { host } = await show(address({ requiredFields: ['city'] }));
  await line1.fill('5 Quay');
  await city.fill(' ');
  await press('Send');
  await expect.element(page.getByText('validator_value_required')).toBeVisible();
  await city.fill('Oslo');
  await press('Send');
  expect(host.submissions).toHaveLength(1);
});

it('wants no marker on a map that nobody sees', async () => {
  const parts = { visibleFields: [...lines, 'map'], requiredFields: ['map'] };
  // No providers are passed here, unlike in show, so there is no maps service to draw the required
  // map.
  const { page: host } = await showForm([address(parts)]);
  await press('Send');
  expect(host.submissions).toHaveLength(1);
});

it('is where the marker stands, if there is nothing else to go by', async () => {
  const { answer } = await show(address({ visibleFields: ['map'] }));
  await press('action_unlock');
  await page
    .elementLocator(document.querySelector('kn-google-map .frame')!)
    .click({ position: { x: 100, y: 50 } });
  // The click at x 100 and y 50 comes back as lng 10 and lat 5. With no lines shown, the text is
  // made from the position, latitude first.
  expect(answer()).toEqual({ formattedAddress: '5, 10', lat: 5, lng: 10, zoom: 3 });
});

it('fills itself in from a suggestion', async () => {
  const { answer } = await show(address({ visibleFields: ['autocomplete', ...lines] }), { address2: 'Rear' });
  await line1.fill('Qu');
  await page.getByRole('option').click();
  // The stored 'Rear' is gone: a picked suggestion replaces the former address instead of being
  // merged with it.
  await expect.poll(answer).toEqual({ address1: '5 North Quay', city: 'Oslo' });
  await expect.element(line1).toHaveValue('5 North Quay');
});

it('says that the search for places has failed, and goes on with the text once it is asked to', async () => {
  await show(address({ visibleFields: ['autocomplete', ...lines] }));
  const provider = TestBed.inject(LocationProvider);
  const search = vi.spyOn(provider, 'search').mockImplementation(async (text) => {
    // Only a typed text fails. An empty search still answers with an empty list, so the error can
    // be traced to 'Qu'.
    if (text) throw new KnError('Out of reach');
    return [];
  });
  await line1.fill('Qu');
  await expect.element(page.getByRole('status')).toHaveTextContent('Out of reach action_retry');
  // The real search must be back before the retry. The option then begins with 'Qu', which shows
  // that the text was searched again without being typed anew.
  search.mockRestore();
  await press('action_retry');
  await expect.element(page.getByRole('option')).toHaveTextContent('Qu, 5 North Quay, Oslo');
  await expect.element(page.getByRole('status')).not.toBeInTheDocument();
});

it('goes from the lines to the map and back, and loses no line', async () => {
  const { answer } = await show(address({ visibleFields: [...lines, 'map'] }));
  // Neither button has anything to go by yet, with no marker and no lines, and neither may disturb
  // the answers that follow.
  await press(InputTK.AddressInputActionUpdateFields);
  await press(InputTK.AddressInputActionShowLocation);
  await line2.fill('Rear');
  await line1.fill('5 Quay');
  await press(InputTK.AddressInputActionShowLocation);
  const found = { address1: '5 North Quay', address2: 'Rear', city: 'Oslo', lat: 59.9, lng: 10.7 };
  await expect.poll(answer).toEqual(found);
  await press('action_unlock');
  const map = page.elementLocator(document.querySelector('kn-google-map .frame')!);
  await map.click({ position: { x: 100, y: 50 } });
  await city.fill('Bergen');
  await press(InputTK.AddressInputActionUpdateFields);
  // The address of the marker overwrites 'Bergen' with 'Oslo' again, while 'Rear', which the
  // lookup does not return, stays.
  await expect.poll(answer).toEqual({ ...found, lat: 5, lng: 10, zoom: 3 });
});
