/*
 * Opens whole forms through Scenario with a stub in place of the device and checks what lands in
 * the record under 'at'. The locate mock decides whether a position comes at once, late or not at
 * all, and its call count shows whether DevicePlace asked again. Answers, conditions that hide the
 * place, and the action 'Close' drive the form in between.
 */
import { Field, FieldTemplate, FieldType } from '@sdk';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { ToastService } from '@library/kit/toast/toast.service';
import { Scenario } from '../testing/scenario';

const { ActionGroup, Address, GeoLocation, Group, Repeat, Step, Stepper, Text } = FieldType;

const here = { lat: 51.5, lng: -0.1, zoom: 15 };
/**
 * Without visibleFields no part shows: the device then fills the place in even without autoDetect,
 * and a first failure goes to console.error instead of a toast.
 */
const place = (more: Partial<Field> = {}): Field => ({ type: GeoLocation, identifier: 'at', ...more });

/** A place that comes and goes by its own condition, and by that of its group. */
const inGroup: Field[] = [
  { type: Text, identifier: 'kind' },
  { type: Text, identifier: 'around' },
  { type: Group, showIf: "around != 'no'", fields: [place({ showIf: "kind != 'no'" })] },
];

function device(locate = vi.fn(async () => here), more: object = {}) {
  const providers = [{ provide: LocationProvider, useValue: { locate, ...more } }];
  return { locate, providers };
}

describe('A place that the device fills in', () => {
  // In the third row a part shows and autoDetect is missing, so record returns before it asks the
  // device. In the fourth isTaken finds the stored answer and stops it likewise.
  it.each<[string, Partial<Field>, object | undefined, unknown]>([
    ['where nothing of it shows', {}, undefined, here],
    ['where its author wants it', { visibleFields: ['map'], autoDetect: true }, undefined, here],
    ['but where the user should answer', { visibleFields: ['map'] }, undefined, undefined],
    ['but in the place of another', {}, { lat: 1, lng: 2 }, { lat: 1, lng: 2 }],
  ])('is recorded, %s', async (_, field, at, expected) => {
    const { providers } = device();
    const form = await Scenario.openSection([place(field)], { record: { at }, providers });
    expect(form.record['at']).toEqual(expected);
  });

  it('gives way without a word to who answers himself', async () => {
    const later = Promise.withResolvers<typeof here>();
    const { providers } = device(vi.fn(() => later.promise));
    const field = place({ visibleFields: ['map'], autoDetect: true });
    const form = await Scenario.openSection([field], { providers });
    const say = vi.spyOn(form.injector.get(ToastService), 'warning').mockReturnValue(undefined as never);
    await form.answer('at', { lat: 1, lng: 2 });
    // The position arrives after the answer, so the check of isTaken on arrival has to drop it.
    // The first 'Close' is taken before the handlers of this promise have run, and nothing is
    // expected of it yet.
    later.resolve(here);
    expect(await form.take('Close')).toBeUndefined();
    await form.settle();
    expect(await form.take('Close')).toMatchObject({ at: { lat: 1, lng: 2 } });
    expect(say).not.toHaveBeenCalled();
  });

  it('is recorded once the form asks for it, and not as an answer of the user', async () => {
    const { locate, providers } = device();
    const fields = [{ type: Text, identifier: 'kind' }, place({ showIf: "kind == 'visit'" })];
    const form = await Scenario.openSection(fields, { providers });
    expect(locate).not.toHaveBeenCalled();
    await form.answer('kind', 'visit');
    expect(form.record['at']).toEqual(here);
    expect(form.field('at').answer.origin?.giver).toBe('rule');
    expect(form.controlOf('at').dirty).toBe(false);
  });

  it.each(['kind', 'around'])('comes to no question that is gone by then: %s', async (condition) => {
    const later = Promise.withResolvers<typeof here>();
    const { locate, providers } = device(vi.fn(() => later.promise));
    const form = await Scenario.openSection(inGroup, { providers });
    await form.answer(condition, 'no');
    later.resolve(here);
    await form.settle();
    // On arrival isOpen is false, whether the place itself or its group was hidden, so nothing is
    // written. When the place comes back, timesHidden has moved past askedAt and the device is
    // asked anew.
    expect(form.record['at']).toBeUndefined();
    locate.mockResolvedValue(here);
    await form.answer(condition, 'yes');
    expect(form.record['at']).toEqual(here);
  });

  it.each(['kind', 'around'])(
    'is asked for again after a refusal once its question comes back: %s',
    async (condition) => {
      vi.spyOn(console, 'error').mockReturnValue();
      const { locate, providers } = device();
      locate.mockRejectedValueOnce(new Error('Permission denied'));
      const form = await Scenario.openSection(inGroup, { providers });
      await form.answer('kind', 'visit');
      // Answering 'visit' leaves the place shown, so askedAt still equals timesHidden and the
      // refusal stands after one call. Below, 'no' hides it and 'yes' brings it back, which makes
      // a second call due.
      expect([form.record['at'], locate.mock.calls.length]).toEqual([undefined, 1]);
      for (const answer of ['no', 'yes']) await form.answer(condition, answer);
      expect([form.record['at'], locate.mock.calls.length]).toEqual([here, 2]);
    },
  );

  it.each([
    ['but by no action once more where there is none', undefined, 1],
    ['also for what is sent, where an action’s answer asks for it', "why == 'moved'", 1],
  ])('is recorded, %s', async (_, showIf, calls) => {
    vi.spyOn(console, 'error').mockReturnValue();
    const { locate, providers } = device();
    if (!showIf) locate.mockRejectedValue(new Error('No signal'));
    const ask = { type: ActionGroup, showOn: 'Close', fields: [{ type: Text, identifier: 'why' }] };
    const form = await Scenario.openSection([place({ showIf }), ask], { providers });
    const sent = await form.take('Close', { why: 'moved' });
    // Without a condition the one call was refused at opening, and the copy in which the action
    // settles must not ask again: showIf && here is then undefined. With the condition, the answer
    // 'moved' opens the place, so the one call belongs to the action.
    expect([sent?.['at'], locate.mock.calls.length]).toEqual([showIf && here, calls]);
  });

  it('is asked for once in a row of a table, also when the form goes on after a draft', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const { locate, providers } = device();
    locate.mockRejectedValue(new Error('No signal'));
    const template = FieldTemplate.VerticalTableMobile;
    const list = { type: Repeat, identifier: 'list', template, fields: [place()] };
    const form = await Scenario.openSection([list], { providers });
    await form.add('list');
    await form.goOn();
    // The origin is set before the search starts, so it stays even when that fails. A node without
    // an input that begins with an origin takes its askedAt from timesHidden, and nothing is due.
    expect(locate).toHaveBeenCalledTimes(1);
  });

  it('waits for the step that it stands in', async () => {
    const { locate, providers } = device();
    const step = (identifier: string, ...fields: Field[]) => ({ type: Step, identifier, fields });
    const steps = { type: Stepper, fields: [step('one'), step('two', place())] };
    const form = await Scenario.openSection([steps], { providers, areStepsAhead: true });
    expect(locate).not.toHaveBeenCalled();
    await form.openSteps();
    expect(form.record['at']).toEqual(here);
  });

  it('is asked for once more where it is missing, and then says why there is none', async () => {
    const log = vi.spyOn(console, 'error').mockReturnValue();
    const { locate, providers } = device();
    locate.mockRejectedValue(new Error('Permission denied'));
    const form = await Scenario.openSection([place({ isRequired: true })], { providers });
    const say = vi.spyOn(form.injector.get(ToastService), 'error').mockReturnValue(undefined as never);
    expect([log, say].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
    // 'Close' finds the required place missing, so record(true) asks again although askedAt equals
    // timesHidden. A failure that is missed goes to a toast, no longer just to the console.
    expect(await form.take('Close')).toBeUndefined();
    await form.settle();
    expect(say).toHaveBeenCalledWith('Permission denied');
    locate.mockResolvedValue(here);
    // Still refused for the missing place, but this attempt starts the search that succeeds, and
    // the next one finds the position.
    expect(await form.take('Close')).toBeUndefined();
    await form.settle();
    expect(await form.take('Close')).toMatchObject({ at: here });
  });

  it.each<[string, string[], object?]>([
    ['with all that is known of it', [], { formattedAddress: '51.5, -0.1', ...here }],
    ['in its first line', ['city', 'country'], { city: '51.5, -0.1' }],
    ['but not as a postcode', ['postcode'], undefined],
  ])('is an address also where nobody can name it, %s', async (_, visibleFields, expected) => {
    // The address is optional to locate, which goes on with the position, written as '51.5, -0.1'.
    // With no line shown, that text is formattedAddress beside the position. With city and country
    // it goes into city, and the position is left out because the map isn't shown. A postcode
    // can't hold a whole address, so joinPlace finds no text in a shown line and gives undefined.
    const findAddress = async () => Promise.reject(new Error('Position unavailable'));
    const { providers } = device(undefined, { findAddress });
    const field = place({ type: Address, visibleFields, autoDetect: true });
    const form = await Scenario.openSection([field], { providers });
    expect(form.record['at']).toEqual(expected);
  });
});
