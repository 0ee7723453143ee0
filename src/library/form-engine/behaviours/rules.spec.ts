/*
 * Opens whole forms from small field definitions and checks what conditions, variations, automatic
 * values, bound values and lookups leave in the record. A test hands Scenario the fields and,
 * where needed, a starting record, roles or a fake data loader, then answers questions in the
 * order a user would. It reads the result from form.record, from what an action sends, or from a
 * field's warning. Order matters throughout: a question has to be shown before it is answered, and
 * a mock is changed between two answers to make the later lookup behave differently.
 */
import { DataSeed, DataSourceType, ErrorType, Field, FieldType, KnError, ValidatorType } from '@sdk';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { Scenario, ScenarioOptions } from '../testing/scenario';

/**
 * Number is the field type here and hides the global of that name, so text is turned into a number
 * with a unary plus further down.
 */
const { Choice, FileList, Group, Lookup, Number, Repeat, Section, Text } = FieldType;

/**
 * What is given in more is spread last, so it adds to the defaults and would also win over them.
 */
const number = (identifier: string, more: Partial<Field> = {}): Field => ({
  type: Number,
  identifier,
  ...more,
});
const text = (identifier: string, more: Partial<Field> = {}): Field => ({ type: Text, identifier, ...more });
/** Which ones there are goes by the weight. */
const lift: Field = {
  ...{ type: Choice, identifier: 'lift' },
  dataSourceConfig: { type: DataSourceType.External, id: 'lifts', inputs: { load: 'weight' } },
};
const go = { source: 'Start', target: 'Sent', action: 'Send' };

// An answer leaves the record when its condition turns false, yet it is not forgotten: it returns
// with the question it was given to. The tests lead away from a question and back, with a store, a
// late upload or a second question in between.
describe('What a condition takes away', () => {
  // The same definition stands in the group and inside each place, so the identifier photos is
  // used in two scopes: once in the record itself and once per item.
  const photo: Field = { type: FileList, identifier: 'photos' };
  const places: Field = { type: Repeat, identifier: 'places', fields: [text('name'), photo] };
  // The limit of 10 decides every step below: 12 and 15 show the group, 1 hides it with the list
  // inside.
  const fields = [
    number('workers'),
    { type: Group, showIf: 'workers > 10', fields: [text('plan'), photo, places] },
  ];
  const file = (name: string) => ({ id: name, name });

  // The number of workers has to come first, since the plan, the photos and the places are not
  // asked for until it exceeds 10.
  async function fillIn() {
    const form = await Scenario.openSection(fields);
    await form.answer('workers', 12);
    await form.answer('plan', 'Two lifts');
    await form.answer('photos', [file('a')]);
    await form.add('places', { name: 'Hall' });
    return form;
  }
  // The item is matched loosely because it may hold more keys than the name that was added.
  const answers = {
    plan: 'Two lifts',
    photos: [file('a')],
    places: [expect.objectContaining({ name: 'Hall' })],
  };

  // Correcting 12 to 15 passes through 1 while it is typed. For that moment the group is hidden
  // and its answers are out of the record, and the next digit has to bring all three back.
  it('is there again when 12 has become 15, one digit after the other', async () => {
    const form = await fillIn();
    await form.answer('workers', 1);
    // The round trip through JSON drops keys whose value is undefined. Without it, a plan that is
    // present but undefined would still count as a property and fail the check.
    expect(JSON.parse(JSON.stringify(form.record))).not.toHaveProperty('plan');
    expect([form.record['photos'], form.record['places']]).toEqual([undefined, undefined]);
    await form.answer('workers', 15);
    expect(form.record).toMatchObject(answers);
  });

  // Uploads can finish after their question has gone. What they report must stay out of the record
  // while the group is hidden, survive the store, and appear once 15 shows the group again.
  it('comes back also when the form has been stored meanwhile, with photos that arrived late', async () => {
    const form = await fillIn();
    // Both fields are fetched while the group still shows, so that the test can report files
    // through them after it is hidden.
    const [photos, inside] = [form.field('photos'), form.field('places[0].photos')];
    await form.answer('workers', 1);
    photos.answer.give([file('a'), file('b')]);
    inside.answer.give([file('c')]);
    expect(form.record['photos']).toBeUndefined();
    await form.goOn();
    await form.answer('workers', 15);
    // The photos are written after the spread and replace the single file in the shared answers:
    // the late list of two files counts, not the first one.
    expect(form.record).toMatchObject({ ...answers, photos: [file('a'), file('b')] });
    expect(form.record['places']).toMatchObject([{ name: 'Hall', photos: [file('c')] }]);
  });

  // Up to 10 workers and above 10 the field asks two different questions under one identifier, and
  // each keeps its own answer. 12 takes "Two lifts", 1 starts empty and takes "Stairs", 15 brings
  // back the first and 5 the second.
  it('waits for its own variation of the question', async () => {
    const variations = [{ condition: 'workers > 10', label: 'Plan for many' }];
    const form = await Scenario.openSection([number('workers'), text('plan', { variations })]);
    await form.answer('workers', 12);
    await form.answer('plan', 'Two lifts');
    await form.answer('workers', 1);
    expect(form.record['plan']).toBeUndefined();
    await form.answer('plan', 'Stairs');
    await form.answer('workers', 15);
    expect(form.record['plan']).toBe('Two lifts');
    await form.answer('workers', 5);
    expect(form.record['plan']).toBe('Stairs');
  });

  // The list is hidden when the form is stored, and comes back with 12, which asks the other
  // question. The plan must then be empty, and "Stairs" must wait until 5 asks the original
  // question again.
  it('waits for its own variation also in a list that was hidden when the form was kept', async () => {
    // Inside an item a plain name is looked up in the item, so the condition needs $root to reach
    // the number of workers.
    const variations = [{ condition: '$root.workers > 10', label: 'Plan for many' }];
    const list = { type: Repeat, identifier: 'places', fields: [text('plan', { variations })] };
    const form = await Scenario.openSection([number('workers'), { ...list, showIf: 'workers > 0' }]);
    await form.answer('workers', 5);
    await form.add('places');
    await form.answer('places[0].plan', 'Stairs');
    await form.answer('workers', null);
    await form.goOn();
    await form.answer('workers', 12);
    expect(form.record['places']).toMatchObject([{ plan: undefined }]);
    await form.answer('workers', 5);
    expect(form.record['places']).toMatchObject([{ plan: 'Stairs' }]);
  });

  // One change does two things here: 12 hides the list and also switches the variation of the
  // question inside it. "Stairs" belongs to the question as it was before that change and has to
  // be found again under it after the store.
  it('is there again with a list that was hidden by what had changed its questions, also when it was kept so', async () => {
    const variations = [{ condition: '$root.workers > 10', label: 'Plan for many' }];
    const list = { type: Repeat, identifier: 'places', fields: [text('plan', { variations })] };
    const form = await Scenario.openSection([number('workers'), { ...list, showIf: '!(workers > 10)' }]);
    await form.add('places');
    await form.answer('places[0].plan', 'Stairs');
    await form.answer('workers', 12);
    await form.goOn();
    await form.answer('workers', 5);
    expect(form.record['places']).toMatchObject([{ plan: 'Stairs' }]);
  });

  // The inner quotes make the rule a text constant, since both autofill and bindTo are
  // expressions. With 1 worker the plain question shows the rule's "None"; with 15 the user's own
  // "Two lifts" has to win over the rule.
  it.each<[string, Partial<Field>]>([
    ['an automatic value', { autofill: "'None'" }],
    ['what it is bound to', { bindTo: "'None'" }],
  ])('takes the place of %s when its variation is back', async (_, rule) => {
    const variations = [{ condition: 'workers > 10', label: 'Plan for many' }];
    const form = await Scenario.openSection([number('workers'), text('plan', { variations, ...rule })]);
    await form.answer('workers', 12);
    await form.answer('plan', 'Two lifts');
    await form.answer('workers', 1);
    expect(form.record['plan']).toBe('None');
    await form.answer('workers', 15);
    expect(form.record['plan']).toBe('Two lifts');
  });

  // The first entry of each list is the number of workers to change to, the others are plans typed
  // in after that. With 1, only the second question shows, and it takes "Ladder" and is then
  // emptied. With 12, both show in their variation and nothing is typed. Back at 3, "Stairs" must
  // stand there either way.
  it.each<[string, string, (number | string | null)[]]>([
    ['was emptied', '!(workers > 1)', [1, 'Ladder', null]],
    ['shows beside it', 'workers > 1', [12]],
  ])(
    'is there again also where another question for the same answer %s',
    async (_, showIf, [workers, ...plans]) => {
      // Two fields with the identifier plan write to the same place in the record and differ only
      // in when they show. The parameter showIf hides the one from the table inside this helper.
      const variations = [{ condition: 'workers > 10', label: 'Plan for many' }];
      const plan = (showIf: string) => text('plan', { showIf, variations });
      const form = await Scenario.openSection([number('workers'), plan('workers > 2'), plan(showIf)]);
      await form.answer('workers', 3);
      await form.answer('plan', 'Stairs');
      await form.answer('workers', workers);
      for (const each of plans) await form.answer('plan', each);
      await form.answer('workers', 3);
      expect(form.record['plan']).toBe('Stairs');
    },
  );

  // With 12 the question is hidden and varied at once; clearing the workers shows the plain one,
  // bound to 1. Emptying it is an answer of the user, so the rule may not put the 1 back after the
  // store. The check asks for null, which tells an emptied answer from one that was never there.
  it('stays away once the user has emptied it, also when the form was stored', async () => {
    const variations = [{ condition: 'workers > 10', label: 'Lifts for many' }];
    const lifts = number('lifts', { showIf: '!workers', bindTo: '1', variations });
    const form = await Scenario.openSection([number('workers'), lifts]);
    await form.answer('workers', 12);
    await form.answer('workers', null);
    await form.answer('lifts', null);
    await form.goOn();
    expect(form.record['lifts']).toBeNull();
  });

  // In plain JavaScript null * 20 is 0, which would read as a cost of nothing. Hours that were
  // cleared and then hidden must instead leave the cost without a value.
  it('counts as none, also a number that was cleared', async () => {
    const fields = [
      text('isUsed'),
      number('hours', { showIf: 'isUsed' }),
      number('cost', { bindTo: 'hours * 20' }),
    ];
    const form = await Scenario.openSection(fields, { record: { isUsed: 'yes', hours: 2 } });
    await form.answer('hours', null);
    await form.answer('isUsed', '');
    expect(form.record['cost']).toBeNull();
  });
});

// The kind changes while the question is hidden, so it returns as "Who is hurt?" and not as the
// one that was answered with "Broken crane". Hiding and varying at different moments is the point
// of the order of these steps.
it('The answer to one question never stands under another, also after it was hidden', async () => {
  const variations = [{ condition: "kind == 'Injury'", label: 'Who is hurt?' }];
  const form = await Scenario.openSection([
    text('kind'),
    text('accident'),
    text('what', { showIf: 'accident', variations }),
  ]);
  await form.answer('kind', 'Damage');
  await form.answer('accident', 'Yes');
  await form.answer('what', 'Broken crane');
  await form.answer('accident', null);
  await form.answer('kind', 'Injury');
  await form.answer('accident', 'Yes');
  const { answer, control } = form.field('what');
  // The old text could linger in three places: the record, the value the input shows and the
  // control that is validated. All of them have to be empty.
  expect([form.record['what'], answer.value(), control?.value]).toEqual([undefined, undefined, undefined]);
});

// A lookup that fails must neither destroy what was found for the same answer nor leave a stale
// result under a new one. The shared error plays a server that does not respond, and person
// depends on number both for being shown and for its value.
describe('What could not be asked', () => {
  const down = new KnError('Busy', ErrorType.Server);
  const seed = (id: string): DataSeed => ({ _id: id, _display: id });
  const person: Field = {
    ...{ type: Lookup, identifier: 'person', dataSourceConfig: 'users, name' },
    ...{ showIf: 'number', autofill: 'number' },
  };

  // After the first success the source fails, so the record can only keep person 1 through the
  // store and the reopening if it is not given up. Number 2 has no result yet, so the field is
  // emptied rather than left with person 1, and the retry fills it in.
  it('leaves the record that was found for the same answer, and comes later for another', async () => {
    const get = vi.fn(async (id: string) => seed(id));
    const form = await Scenario.openSection([number('number'), person], { dataLoader: { get } });
    await form.answer('number', 1);
    get.mockRejectedValue(down);
    await form.goOn();
    expect(await form.take('Close')).toMatchObject({ person: seed('1') });
    await form.reopen();
    expect(await form.take('Close')).toMatchObject({ person: seed('1') });
    // One call in total proves that neither going on nor reopening looked up the same number
    // again.
    expect(get).toHaveBeenCalledTimes(1);
    await form.answer('number', 2);
    expect(form.record['person']).toBeNull();
    get.mockImplementation(async (id) => seed(id));
    form.field('person').warning?.message()?.retry?.();
    await form.settle();
    expect([form.record['person'], form.field('person').warning?.message()]).toEqual([seed('2'), null]);
  });

  // The condition is lifted so that the field still shows when the number is null. The expected
  // sequence is a warning for 1, none once the number is gone, one again for 2, and none after the
  // user has named a person himself.
  it('is asked for no more once the answer behind it is gone, or the user has given his own', async () => {
    const dataLoader = { get: () => Promise.reject(down) };
    const form = await Scenario.openSection([number('number'), { ...person, showIf: undefined }], {
      dataLoader,
      record: { number: 3 },
    });
    const isMissed = () => !!form.field('person').warning?.message();
    const said: boolean[] = [];
    const answers = [{ number: 1 }, { number: null }, { number: 2 }, { person: seed('2') }];
    // Each small object becomes a pair of name and answer, so one loop can alternate between the
    // number and the person.
    for (const [name, answer] of answers.flatMap((each) => Object.entries(each))) {
      await form.answer(name, answer);
      said.push(isMissed());
    }
    expect(said).toEqual([true, false, true, false]);
  });

  it('is asked for again whole: a list, and the automatic value of it', async () => {
    // Two separate mocks let the value recover before the list does, which is what the two retries
    // below tell apart.
    const [getOptions, get] = [vi.fn().mockRejectedValue(down), vi.fn().mockRejectedValue(down)];
    const fields = [{ ...lift, autofill: "'large'" }];
    const form = await Scenario.openSection(fields, { dataLoader: { getOptions, get } });
    const { warning, rules } = form.field('lift');
    // The test sets the retry itself, to the rule that loads the options. The one button then has
    // to cover both the list and the automatic value.
    warning?.retry.set(() => void rules?.updateDataSourceOptions());
    get.mockImplementation(async (id) => seed(id));
    warning?.message()?.retry?.();
    await form.settle();
    // Only the single value can be loaded by now: "large" is in the record, but the warning has to
    // stay because the list is still missing.
    expect([form.record['lift'], !!warning?.message()]).toEqual([seed('large'), true]);
    getOptions.mockResolvedValue([seed('small'), seed('large')]);
    warning?.message()?.retry?.();
    await form.settle();
    expect([form.optionsOf('lift').length, warning?.message()]).toEqual([2, null]);
  });

  // A weight of 1 has a single option, which is chosen by itself. Going on with the same weight
  // must keep it, whether the source now fails or has a second option. A new weight of 2 takes it
  // away, since it was chosen for the weight of 1.
  it.each<[string, () => Promise<DataSeed[]>]>([
    ['in a dead spot', () => Promise.reject(down)],
    ['when a second one was published', async () => [seed('small'), seed('large')]],
  ])('leaves what was the only option: %s', async (_, later) => {
    const getOptions = vi.fn(async () => [seed('small')]);
    const form = await Scenario.openSection([number('weight'), { ...lift, showIf: 'weight' }], {
      dataLoader: { getOptions },
    });
    await form.answer('weight', 1);
    getOptions.mockImplementation(later);
    await form.goOn();
    expect(form.record['lift']).toEqual(seed('small'));
    await form.answer('weight', 2);
    expect(form.record['lift']).toBeNull();
  });
});

// The list depends on the weight, the condition on the floor. The options are loaded at opening,
// although the question is not shown yet, so they are at hand when the floor is answered without a
// connection. Changing the floor from 1 to 12 leaves the condition true and the input the same, so
// the option stays.
it('Options that came with the form are there in a dead spot, and nothing of them is taken away by a condition alone', async () => {
  const small: DataSeed = { _id: 'small', _display: 'small' };
  const getOptions = vi.fn(async () => [small]);
  const fields = [number('weight'), number('floor'), { ...lift, showIf: 'floor > 0' }];
  const form = await Scenario.openSection(fields, { dataLoader: { getOptions }, record: { weight: 1 } });
  getOptions.mockRejectedValue(new KnError('Busy', ErrorType.Server));
  await form.answer('floor', 1);
  expect([form.optionsOf('lift'), form.record['lift']]).toEqual([[small], small]);
  await form.goOn();
  await form.answer('floor', 12);
  expect(form.record['lift']).toEqual(small);
});

it('The only option comes back with its question also in a dead spot', async () => {
  // The lists are ordered by weight: 1 has one option, 2 has none and 3 has two.
  const options = [['small'], [], ['small', 'large']].map((ids) =>
    ids.map((_id): DataSeed => ({ _id, _display: _id })),
  );
  // A weight of 1 picks the first list, as the index is the weight less one.
  const getOptions = vi.fn(async (_: unknown, { weight }: Record<string, unknown>) => options[+weight! - 1]);
  // The steps go from two options at 3 to the only one at 1, then to 2, which hides the question.
  // When 1 returns, the source is down, so "small" must come from what was kept for that weight.
  const form = await Scenario.openSection([number('weight'), { ...lift, showIf: 'weight != 2' }], {
    dataLoader: { getOptions },
    record: { weight: 3 },
  });
  await form.answer('weight', 1);
  await form.answer('weight', 2);
  getOptions.mockRejectedValue(new KnError('Busy', ErrorType.Server));
  await form.answer('weight', 1);
  expect(form.record['lift']).toEqual(options[0][0]);
});

// The draft already holds "small", the only option for a weight of 1. At 2 it is no longer on
// offer and has to go. The automatic value "large" is in the new list, but the field is expected
// to stay empty and not to take it.
it('The only option makes way for others also after a draft, and where another is the automatic value', async () => {
  const seed = (_id: string): DataSeed => ({ _id, _display: _id });
  const getOptions = async (_: unknown, { weight }: Record<string, unknown>) =>
    (weight === 1 ? ['small'] : ['medium', 'large']).map(seed);
  const fields = [number('weight'), { ...lift, showIf: 'weight', autofill: "'large'" }];
  const form = await Scenario.openSection(fields, {
    dataLoader: { getOptions, get: async (id) => seed(id) },
    record: { weight: 1, lift: seed('small') },
  });
  await form.answer('weight', 2);
  expect(form.record['lift']).toBeNull();
});

// A value that a rule wrote stands for the answer it came from, so it changes or goes with that
// answer. What the user chose or emptied himself stays. These tests walk along that border, also
// through lookups that are still running and records that were kept.
describe('What a rule gave because of an answer', () => {
  const people: Record<string, DataSeed> = {
    1: { _id: '1', _display: 'Ann' },
    12: { _id: '12', _display: 'Bob' },
  };

  // Typing 123 passes through 1 and 12, which happen to be other people. Ann and Bob come and go,
  // and 123 leaves the field empty. Once the user has picked Ann himself, a return to 12 does not
  // bring Bob back.
  it('follows a number while it is typed, and gives way when nothing fits', async () => {
    const person = {
      ...{ type: Lookup, identifier: 'person', dataSourceConfig: 'users, name' },
      ...{ autofill: 'number', showIf: 'number != null' },
    };
    // An unknown id gives null, an answer that says nothing was found, as opposed to a lookup that
    // failed.
    const dataLoader = { get: async (id: string) => people[id] ?? null };
    const form = await Scenario.openSection([number('number'), person], { dataLoader });
    await form.answer('number', 1);
    expect(form.record['person']).toEqual(people[1]);
    await form.answer('number', 12);
    expect(form.record['person']).toEqual(people[12]);
    await form.answer('number', 123);
    expect(form.record['person']).toBeFalsy();
    await form.answer('person', people[1]);
    await form.answer('number', 12);
    expect(form.record['person']).toEqual(people[1]);
  });

  // The lookup for 1 is held open until after the number has become 12 and Bob has been found.
  // When Ann then arrives late, she belongs to an answer that is gone and must not replace him.
  it('belongs to the answer as it was corrected while it was looked up', async () => {
    const found = Promise.withResolvers<DataSeed>();
    const get = async (id: string) => (id === '1' ? found.promise : people[id]);
    const person = {
      type: Lookup,
      identifier: 'person',
      dataSourceConfig: 'users, name',
      autofill: 'number',
    };
    const form = await Scenario.openSection([person, number('number')], {
      dataLoader: { get },
      record: { number: 1 },
    });
    await form.answer('number', 12);
    found.resolve(people[1]);
    await form.settle();
    expect(await form.take('Close')).toMatchObject({ number: 12, person: people[12] });
  });

  // An action that is refused gives undefined. The lookup here never ends, so without a limit the
  // form could never be closed; after ten seconds a warning appears and the action goes through.
  it('holds up actions for ten seconds at most, and then says what is missing', async () => {
    // Just the two timeout functions are faked, and the fake clock also moves along with real
    // time, so the form's own short waits still pass while the ten seconds can be skipped.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    // Registered before anything can fail, so real timers return for the tests that follow even
    // when an expectation throws.
    onTestFinished(() => void vi.useRealTimers());
    const person = { type: Lookup, identifier: 'person', dataSourceConfig: 'users, name', autofill: '5' };
    const dataLoader = { get: () => new Promise<never>(() => undefined) };
    const form = await Scenario.openSection([person], { dataLoader });
    expect(await form.take('Close')).toBeUndefined();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(form.field('person').warning?.message()).not.toBeNull();
    expect(await form.take('Close')).toBeDefined();
  });

  // "small" is chosen for a weight of 1 because there is nothing else. Two options at 12 leave the
  // choice to the user, so it is taken out. After he has picked it himself, the same option stays
  // when 13 loads the list again.
  it('is chosen no longer when there are several options', async () => {
    const option = (id: string): DataSeed => ({ _id: id, _display: id });
    const getOptions = async (_: unknown, { weight }: Record<string, unknown>) =>
      weight === 1 ? [option('small')] : weight ? [option('small'), option('large')] : [];
    const fields = [number('weight'), { ...lift, showIf: 'weight > 0' }];
    const form = await Scenario.openSection(fields, { dataLoader: { getOptions } });
    await form.answer('weight', 1);
    expect(form.record['lift']).toEqual(option('small'));
    await form.answer('weight', 12);
    expect(form.record['lift']).toBeFalsy();
    await form.answer('lift', option('small'));
    await form.answer('weight', 13);
    expect(form.record['lift']).toEqual(option('small'));
  });

  // While the list for 12 is on its way, "small" from the old weight may still be in the record.
  // An action taken at that moment would send it, so it has to wait until the new options have
  // decided.
  it('holds actions until the options have come that take the place of the only one', async () => {
    const options = ['small', 'large'].map((id) => ({ _id: id, _display: id }));
    const later = Promise.withResolvers<DataSeed[]>();
    const getOptions = async (_: unknown, { weight }: Record<string, unknown>) =>
      weight === 12 ? later.promise : options.slice(0, 1);
    const form = await Scenario.openSection([number('weight'), { ...lift, showIf: 'weight > 0' }], {
      dataLoader: { getOptions },
    });
    await form.answer('weight', 1);
    await form.answer('weight', 12);
    expect(await form.take('Close')).toBeUndefined();
    later.resolve(options);
    await form.settle();
    // This also holds when the lift is missing or empty; the one thing ruled out is the old only
    // option.
    expect(await form.take('Close')).not.toHaveProperty('lift', options[0]);
  });

  // Both kinds of automatic answer are emptied by hand: a computed text and the only option.
  // Neither a new weight, a store, nor hiding and showing the question may fill them again, so
  // both are still null at the end.
  it('does not come back once the user has taken it out', async () => {
    const only = { _id: 'small', _display: 'small' };
    const form = await Scenario.openSection(
      [
        number('weight'),
        text('note', { autofill: "'for ' + weight", showIf: 'weight > 0' }),
        { ...lift, showIf: 'weight > 0' },
      ],
      { dataLoader: { getOptions: async () => [only] } },
    );
    await form.answer('weight', 1);
    expect(form.record).toMatchObject({ note: 'for 1', lift: only });
    await form.answer('note', null);
    await form.answer('lift', null);
    await form.answer('weight', 12);
    await form.goOn();
    await form.answer('weight', 0);
    await form.answer('weight', 13);
    expect([form.record['note'], form.record['lift']]).toEqual([null, null]);
  });

  // Three values keep what they had when they came: copy has 1 from the opening, the items have 1
  // and 2 from when they were added, and the text with the time is not computed anew. Only later,
  // which appeared because of the answer 2, goes on to 3.
  it('stays when it came with the form, with its item, or from the clock', async () => {
    const items: Field = {
      type: Repeat,
      identifier: 'items',
      fields: [number('nr', { autofill: '$root.first' })],
    };
    const form = await Scenario.openSection(
      [
        number('first'),
        number('copy', { autofill: 'first' }),
        number('later', { autofill: 'first', showIf: 'first > 1' }),
        text('at', { autofill: '$now + first', showIf: 'first > 1' }),
        items,
      ],
      { record: { first: 1 } },
    );
    await form.add('items');
    await form.answer('first', 2);
    const { at } = form.record;
    await form.add('items');
    await form.answer('first', 3);
    expect(form.record).toMatchObject({ copy: 1, later: 3, items: [{ nr: 1 }, { nr: 2 }], at });
    // The text ends in the value that first had when it was written. A 2 at the end shows that it
    // came with the second answer and did not follow to 3.
    expect(at).toMatch(/2$/);
  });

  // The parameter is the name of the Scenario method to call, so the same steps run once through a
  // store and once through a reopening. Afterwards the values still follow their sources: 8 * 2 =
  // 16 becomes 20, person 1 becomes 12, and the number in the item goes from 8 to 10.
  it.each(['goOn', 'reopen'] as const)('goes with it in a record that was kept: %s', async (goOn) => {
    const person = { type: Lookup, identifier: 'person', dataSourceConfig: 'users, name' };
    const items: Field = {
      type: Repeat,
      identifier: 'items',
      fields: [number('nr', { autofill: '$root.price' })],
    };
    const form = await Scenario.openSection(
      [
        number('number'),
        { ...person, autofill: 'number' },
        number('price'),
        number('total', { autofill: 'price * 2' }),
        items,
      ],
      { dataLoader: { get: async (id) => people[id] ?? null } },
    );
    await form.answer('number', 1);
    await form.answer('price', 8);
    await form.add('items');
    await form[goOn]();
    expect(form.record).toMatchObject({ person: people[1], total: 16, items: [{ nr: 8 }] });
    await form.answer('number', 12);
    await form.answer('price', 10);
    expect(form.record).toMatchObject({ person: people[12], total: 20, items: [{ nr: 10 }] });
  });

  // The record comes with a price but without a total, so nothing in it tells which rule wrote
  // what. Changing the price to 10 must still give 20.
  it('goes with it in a record that another program has stored', async () => {
    const fields = [number('price'), number('total', { autofill: 'price * 2' })];
    const form = await Scenario.openSection(fields, { record: { price: 8, _rev: '1' } });
    await form.answer('price', 10);
    expect(form.record['total']).toBe(20);
  });

  // While the question is hidden, first goes from 1 to 2. An answer of the user would return as it
  // was; a computed one has to be computed again, so 2 is expected and not the 1 from before.
  it('comes back with its question as the answers behind it are then', async () => {
    const form = await Scenario.openSection(
      [number('first'), number('isAsked'), number('copy', { autofill: 'first', showIf: 'isAsked' })],
      { record: { first: 1, isAsked: 1 } },
    );
    expect(form.record['copy']).toBe(1);
    await form.answer('isAsked', 0);
    await form.answer('first', 2);
    await form.answer('isAsked', 1);
    expect(form.record['copy']).toBe(2);
  });

  // For the kind a the helper gives a question that shows on that kind and fills in "because a".
  // Both questions write to reason, so after a save the text in the record must be recognised as
  // the work of the other rule, and not be taken for something the user wrote.
  it('is told from the text of another question for the same answer, also after a save', async () => {
    const reason = (kind: string): Field =>
      text('reason', { showIf: `kind == '${kind}'`, autofill: `'because ${kind}'` });
    const form = await Scenario.openSection([text('kind'), reason('a'), reason('b')]);
    await form.answer('kind', 'a');
    await form.goOn();
    await form.answer('kind', 'b');
    expect(form.record['reason']).toBe('because b');
    await form.goOn();
    await form.answer('kind', 'a');
    expect(form.record['reason']).toBe('because a');
  });

  // The copy stands above its source, so it may be computed before the question changes. The
  // second reason has no rule and is unanswered, so the text of the first must vanish from the
  // record and from the copy, which ends as null like other computed values without a source.
  it('is no answer to another question, also where a rule above reads it', async () => {
    const form = await Scenario.openSection([
      text('copy', { bindTo: 'reason' }),
      text('kind'),
      text('reason', { showIf: "kind == 'a'", autofill: "'because a'" }),
      text('reason', { showIf: "kind == 'b'" }),
    ]);
    await form.answer('kind', 'a');
    expect(form.record['copy']).toBe('because a');
    await form.answer('kind', 'b');
    expect([form.record['reason'], form.record['copy']]).toEqual([undefined, null]);
  });
});

// Hiding normally takes an answer out of the record, but a user who may not see it must not delete
// it by accident. Such an answer stays stored, and the question is then whether rules still count
// it.
describe('A hidden answer', () => {
  // The cast fits a plain role name into the declared type of the property.
  const office = { visibleTo: ['Office'] as never };

  // At 80 the refund is hidden by the nurse's change: the total is 80 - 0 = 80, while the 50 stays
  // in the record. At 180 the condition holds again and the total is 180 - 50 = 130.
  it('of the office counts no more when a nurse hides it, and stays', async () => {
    const fields = [
      number('amount'),
      number('refund', { showIf: 'amount > 100', ...office }),
      number('total', { bindTo: 'amount - (refund || 0)' }),
    ];
    const record = { amount: 200, refund: 50, total: 150 };
    const form = await Scenario.openSection(fields, { roles: ['Nurse'], record });
    await form.answer('amount', 80);
    expect(form.record).toMatchObject({ refund: 50, total: 80 });
    await form.answer('amount', 180);
    expect(form.record['total']).toBe(130);
  });

  // The same rule one level down: the cost stays with its item but is no longer visible to an
  // expression that reaches through the list, so the fallback text appears.
  it('in an item counts no more in a sum over the list', async () => {
    const cost = number('cost', { showIf: 'isPaid', ...office });
    const list: Field = { type: Repeat, identifier: 'list', fields: [text('isPaid'), cost] };
    const total = text('total', { bindTo: "list.at(0).cost || 'none'" });
    const form = await Scenario.openSection([list, total], {
      roles: ['Nurse'],
      record: { list: [{ _id: '1', isPaid: 'yes', cost: 5 }], total: '5' },
    });
    expect(form.record['total']).toBe('5');
    await form.answer('list[0].isPaid', '');
    expect(form.record['total']).toBe('none');
  });

  // All conditions are false for this user and an amount of 200. Where the user name takes part,
  // the refund is hidden merely for this visitor and still counts: 200 - 50 = 150. Where only the
  // amount decides, it counts for nobody and the total is 200.
  it.each([
    ['the user', "$user.username == 'bob'", 150],
    ['the user and the record', "amount > 100 && $user.username == 'bob'", 150],
    ['the record', 'amount > 300', 200],
  ])('goes on counting only where the condition tells of the visit: %s', async (_, showIf, total) => {
    const fields = [
      number('amount'),
      number('refund', { showIf }),
      number('total', { bindTo: 'amount - (refund || 0)' }),
    ];
    const record = { amount: 190, refund: 50 };
    const form = await Scenario.openSection(fields, { roles: ['Nurse'], record });
    await form.answer('amount', 200);
    expect(form.record).toMatchObject({ refund: 50, total });
  });
});

describe('A step', () => {
  const step: Field = {
    ...{ type: FieldType.Step, identifier: 'second' },
    fields: [text('old', { showIf: "name == 'x'" }), text('title', { autofill: 'name' })],
  };
  const fields = [text('name'), { type: FieldType.Stepper, fields: [step] }];

  // The field old is hidden when the step opens, but no answer of the user hid it, so its stored
  // value stays. The title is filled in when the step opens and must still follow the name,
  // although that was answered before.
  it('that is opened later takes nothing out of the record, and goes with what was answered before it', async () => {
    const form = await Scenario.openSection(fields, { record: { old: 'kept' }, areStepsAhead: true });
    await form.answer('name', 'An');
    await form.openSteps();
    expect(form.record).toMatchObject({ old: 'kept', title: 'An' });
    await form.answer('name', 'Ann');
    expect(form.record).toMatchObject({ old: 'kept', title: 'Ann' });
  });
});

describe('A bound value', () => {
  // A stale total of 1 lies in a step that is still closed. Answering the price has to correct it
  // to 5 * 2 = 10 and reach the items as well, as the action sends them. The automatic note is
  // different: it waits until the step is opened.
  it('is right also in a step that nobody has opened, while the rest of that waits', async () => {
    const step = (identifier: string, fields: Field[]): Field => ({
      type: FieldType.Step,
      identifier,
      fields,
    });
    const lines: Field = {
      type: Repeat,
      identifier: 'lines',
      fields: [number('vat', { bindTo: '$root.price' })],
    };
    const inner = [number('total', { bindTo: 'price * 2' }), text('note', { autofill: "'new'" }), lines];
    const stepper = [step('one', [number('price')]), step('two', [{ type: Group, fields: inner }])];
    const form = await Scenario.openSection([{ type: FieldType.Stepper, fields: stepper }], {
      areStepsAhead: true,
      record: { total: 1, lines: [{ _id: '1' }], one: { _lastViewedAt: '2024-02-29T10:00:00.000+00:00' } },
    });
    await form.answer('price', 5);
    expect(await form.take('Close')).toMatchObject({ total: 10, lines: [{ vat: 5 }] });
    expect(form.record).not.toHaveProperty('note');
    await form.openSteps();
    expect(form.record).toMatchObject({ total: 10, note: 'new' });
  });

  // Field and source share a name. Without $root the item's rate would refer to itself and never
  // see the outer answer.
  it('follows an answer of the same name around its item', async () => {
    const rate = number('rate', { bindTo: '$root.rate' });
    const form = await Scenario.openSection([
      number('rate'),
      { type: Repeat, identifier: 'lines', fields: [rate] },
    ]);
    await form.add('lines');
    await form.answer('rate', 5);
    expect(form.record).toMatchObject({ lines: [{ rate: 5 }] });
  });

  // With 5 guests there are 1 + 5 = 6 people, and the meals are corrected from 6 to 9. Two in the
  // crew make 4 guests, and 2 + 4 is 6 again. The fields stand in the reverse order of their
  // dependence, so people may pass through 2 + 5 = 7, which must not overwrite the 9.
  it('stays as it was corrected where its source comes out the same after several changes', async () => {
    const fields = [
      number('crew'),
      number('meals', { bindTo: 'people' }),
      number('people', { bindTo: 'crew + guests' }),
      number('guests', { bindTo: 'crew * 2' }),
    ];
    const form = await Scenario.openSection(fields, { record: { crew: 1 } });
    await form.answer('guests', 5);
    await form.answer('meals', 9);
    await form.answer('crew', 2);
    expect(form.record).toMatchObject({ guests: 4, people: 6, meals: 9 });
  });

  const items = (...fields: Field[]): Field => ({ type: Repeat, identifier: 'lines', fields });
  const rest = number('rest', { bindTo: '8 - work' });
  // Attached to the end, this check reads the sum, while the sum is computed from the end. That
  // closes a loop between the two that is not a circle of values.
  const isPositive = { type: ValidatorType.Expression, value: 'sum > 0' };

  // Each row changes the parts but not the result. From start 5 to 6 the end goes from 13 to 14
  // and the sum stays 8; with work going from 5 to 6 the rest goes from 3 to 2 and the sum stays
  // 8. The corrected 9 therefore has to remain.
  it.each<[string, string, Field[]]>([
    [
      'what it is made of is checked against it',
      'start',
      [
        ...[number('start'), number('sum', { bindTo: 'end - start' })],
        number('end', { bindTo: 'start + 8', validators: [isPositive] }),
      ],
    ],
    [
      'it sums up a list below',
      'lines[0].work',
      [number('sum', { bindTo: "lines[0]['work'] + lines[0]['rest']" }), items(number('work'), rest)],
    ],
    [
      'it is called as a column that it sums up',
      'lines[0].work',
      [
        number('sum', { bindTo: 'lines[0].sum + lines[0].rest' }),
        items(number('work'), number('sum', { bindTo: 'work' }), rest),
      ],
    ],
  ])('stays as it was corrected also where %s', async (_, path, fields) => {
    const form = await Scenario.openSection(fields, { record: { lines: [{ _id: 'a' }] } });
    await form.answer(path, 5);
    await form.answer('sum', 9);
    await form.answer(path, 6);
    expect(form.record['sum']).toBe(9);
  });

  // At 100 the discount is -100 and the sum 0, corrected to 5. At 200 the sum could be computed as
  // 200 - 100 = 100 before the discount follows; once it does, the source is 0 as before, so the 5
  // must survive the passing value.
  it('stays as it was corrected where its source differs only for a moment', async () => {
    const fields = [number('sum', { bindTo: 'price + discount' }), number('discount', { bindTo: '-price' })];
    const form = await Scenario.openSection([number('price'), ...fields]);
    await form.answer('price', 100);
    await form.answer('sum', 5);
    await form.answer('price', 200);
    expect(form.record).toMatchObject({ discount: -200, sum: 5 });
  });

  // The inspector does not see the margin, but the offer depends on it. If it stood still at 20,
  // the offer would come out as 220 and not as 200 + 40 = 240.
  it('follows also where this user may not see it', async () => {
    const form = await Scenario.openSection(
      [
        number('price'),
        number('margin', { bindTo: 'price * 0.2', visibleTo: ['Supervisor'] as never }),
        number('offer', { bindTo: 'price + margin' }),
      ],
      { roles: ['Inspector'], record: { price: 100, margin: 20, offer: 120 } },
    );
    await form.answer('price', 200);
    expect(await form.take('Close')).toMatchObject({ margin: 40, offer: 240 });
    expect(form.isVisible('margin')).toBe(false);
  });

  // Both rows start with bob in the record. The inspector sends a form whose second section
  // belongs to another role, so the rule there may not put his name in. The supervisor may answer
  // that section, and his own name replaces the stored one.
  it.each([
    ['Inspector', 'bob'],
    ['Supervisor', 'ann'],
  ])('that names the user is written only by who may answer it: %s', async (role, expected) => {
    const section = (role: string, fields: Field[]): Field => ({
      ...{ type: Section, fields },
      transitions: [{ ...go, role }],
    });
    const options: ScenarioOptions = { roles: [role], record: { by: 'bob' } };
    const form = await Scenario.open(
      [
        section('Inspector', [text('note')]),
        section('Supervisor', [text('by', { bindTo: '$user.username' })]),
      ],
      options,
    );
    if (role === 'Inspector') await form.answer('note', 'x');
    expect(await form.take('Send')).toMatchObject({ by: expected });
  });
});

// The target has the fields of its source and one of its own, missing. What is copied must
// therefore be limited to shared fields and merged with what was answered in the target.
describe('A list that follows another', () => {
  const parts: Field = { type: Repeat, identifier: 'parts', fields: [text('code')] };
  const product = [text('product'), parts];
  const ordered: Field = { type: Repeat, identifier: 'ordered', fields: product };
  const delivered: Field = { type: Repeat, identifier: 'delivered', fields: [...product, number('missing')] };

  // The source item holds a key, other, that is no field of the target, so it must not come along.
  // The ids do, also those of the inner list.
  it.each(['bindTo', 'autofill'])('has the same items, with the lists inside them: %s', async (rule) => {
    const record = { ordered: [{ _id: '1', product: 'Saw', other: 5, parts: [{ _id: '2', code: 'A' }] }] };
    const form = await Scenario.openSection([ordered, { ...delivered, [rule]: 'ordered' }], { record });
    const expected = [{ _id: '1', product: 'Saw', parts: [{ _id: '2', code: 'A' }] }];
    expect(await form.take('Close')).toMatchObject({ delivered: expected });
    expect(form.record['delivered']).toEqual(expected);
  });

  // A new product in the source must change the item in place: replacing the item would lose the 2
  // that was entered beside it. When the product is emptied, its key is expected to disappear from
  // the target altogether.
  it('keeps what is answered in its items alone', async () => {
    const form = await Scenario.openSection([ordered, { ...delivered, bindTo: 'ordered' }]);
    await form.add('ordered', { product: 'Saw' });
    await form.answer('delivered[0].missing', 2);
    await form.answer('ordered[0].product', 'Axe');
    expect(form.record['delivered']).toMatchObject([{ product: 'Axe', missing: 2 }]);
    await form.answer('ordered[0].product', null);
    expect((form.record['delivered'] as object[])[0]).not.toHaveProperty('product');
  });
});

// The empty list of the variation lifts the minimum length, so the two letters of "No" pass for a
// fire. For another kind the five characters apply, and the error must appear without the note
// being touched.
it('A question that is asked in another way is judged by its own rules at once', async () => {
  const validators = [{ type: ValidatorType.MinLength, value: '5', message: 'Too short' }];
  const variations = [{ condition: "kind == 'fire'", validators: [] }];
  const fields = [text('kind'), text('note', { validators, variations })];
  const form = await Scenario.openSection(fields, { record: { kind: 'fire', note: 'No' } });
  expect(form.errorOf('note')).toBeNull();
  await form.answer('kind', 'other');
  expect(form.errorOf('note')).toBe('Too short');
});

describe('A list that was filled in', () => {
  // The weight changes from 5 to 6, which runs the condition again though its result is the same.
  // The list must not be filled in anew, since that would lose the state "worn".
  it('keeps what is answered in its items as long as its source gives the same', async () => {
    const machine = { parts: [{ _id: '1', name: 'Brake' }] };
    const checks: Field = { type: Repeat, identifier: 'checks', fields: [text('name'), text('state')] };
    const fields = [number('weight'), { ...checks, autofill: 'machine.parts', showIf: 'weight > 0' }];
    const form = await Scenario.openSection(fields, { record: { machine } });
    await form.answer('weight', 5);
    await form.answer('checks[0].state', 'worn');
    await form.answer('weight', 6);
    await form.save('Close');
    expect(form.record['checks']).toMatchObject([{ name: 'Brake', state: 'worn' }]);
    // Guards against items shared with their source: an answer in the list would otherwise be
    // written into the machine's own parts.
    expect(machine.parts[0]).not.toHaveProperty('state');
  });
});

describe('A bound unit', () => {
  // The loader's answer has a parent and a child count, which the stored form below leaves out.
  // The exact comparisons would fail if they came into the record.
  const unit = (id: string) => ({
    id,
    label: id,
    path: [{ id, label: id }],
    parentId: 'root',
    childCount: 0,
  });
  const stored = (id: string) => ({ id, label: id, path: [{ id, label: id }] });
  const fields = [text('code'), { type: FieldType.Hierarchy, identifier: 'place', bindTo: 'code' }];
  const down = new KnError('Busy', ErrorType.Server);

  // Code and place agree at the start, so a test begins with a unit that already belongs to its
  // source and needs no lookup.
  function open(getUnit: (id: string) => Promise<unknown>) {
    const providers = [{ provide: HierarchyUnitLoader, useValue: { getUnit } }];
    return Scenario.openSection(fields, { providers, record: { code: 'quay', place: stored('quay') } });
  }

  // The loader fails from the start, yet the matching unit stays without a warning. With "yard"
  // the old unit would be wrong, so the field is emptied and warns until a retry finds the new
  // one.
  it('belongs to its source: another that cannot be found leaves the field empty, until a new try', async () => {
    const getUnit = vi.fn().mockRejectedValue(down);
    const form = await open(getUnit);
    const { warning } = form.field('place');
    expect([form.record['place'], warning?.message()]).toEqual([stored('quay'), null]);
    await form.answer('code', 'yard');
    expect([form.record['place'], !!warning?.message()]).toEqual([null, true]);
    getUnit.mockImplementation(async (id) => unit(id));
    warning?.message()?.retry?.();
    await form.settle();
    expect([form.record['place'], warning?.message()]).toEqual([stored('yard'), null]);
  });

  // Here the stored unit differs from the code before anything is answered, so it counts as a
  // choice. Opening the form must leave it alone, whether the loader fails or could deliver the
  // other unit.
  it.each([() => Promise.reject(down), async (id: string) => unit(id)])(
    'leaves another that was chosen before, also where it began as an automatic value: %o',
    async (getUnit) => {
      const [code, place] = fields;
      const form = await Scenario.openSection([code, { ...place, autofill: 'code' }], {
        providers: [{ provide: HierarchyUnitLoader, useValue: { getUnit } }],
        record: { code: 'quay', place: stored('yard') },
      });
      expect(form.record['place']).toEqual(stored('yard'));
    },
  );

  // A unit around the present one is accepted as a new source: from berth to pier the place moves
  // up. After the user has picked berth himself, quay and harbour merely lie around his closer
  // choice, so it stays.
  it('follows its source also to a unit around it, but for what the user has chosen more closely', async () => {
    const way = ['harbour', 'quay', 'pier', 'berth'];
    // The path runs from the outermost unit down to the one asked for: pier gives harbour, quay,
    // pier.
    const path = (id: string) => way.slice(0, way.indexOf(id) + 1).map((id) => ({ id, label: id }));
    const form = await open(async (id) => ({ ...unit(id), path: path(id) }));
    const place = () => (form.record['place'] as { id: string }).id;
    await form.answer('code', 'berth');
    await form.answer('code', 'pier');
    expect(place()).toBe('pier');
    await form.answer('place', { ...stored('berth'), path: path('berth') });
    for (const code of ['quay', 'harbour']) await form.answer('code', code);
    expect(place()).toBe('berth');
  });

  // The loader never responds. After ten seconds the action goes through with an empty place,
  // rather than with "quay", which belongs to the old code.
  it('keeps actions waiting for ten seconds at most', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
    onTestFinished(() => void vi.useRealTimers());
    const form = await open(() => new Promise(() => undefined));
    await form.answer('code', 'yard');
    expect(await form.take('Close')).toBeUndefined();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await form.take('Close')).toMatchObject({ code: 'yard', place: null });
  });
});

describe('An action that asks', () => {
  const ask: Field = {
    type: FieldType.ActionGroup,
    showOn: 'Close',
    fields: [text('remark'), number('surcharge')],
  };
  const fields = [
    text('remark'),
    number('price'),
    number('total', { bindTo: 'price + (surcharge || 0)' }),
    ask,
  ];

  // What is answered in the dialog applies to what is sent and nowhere else. A surcharge of 20
  // makes the sent total 120, and "Dry" replaces "Wet" there; the second action no longer knows
  // the surcharge, and the record keeps its own remark and a total of 100.
  it('leaves what a section holds under the same name, and is counted in what is sent', async () => {
    const form = await Scenario.openSection(fields);
    await form.answer('remark', 'Wet');
    await form.answer('price', 100);
    expect(await form.take('Close', { surcharge: 20 })).toMatchObject({
      remark: 'Wet',
      total: 120,
      _state: 'Closed',
    });
    expect(await form.take('Close', { remark: 'Dry' })).toMatchObject({ remark: 'Dry', total: 100 });
    expect(form.record).toMatchObject({ remark: 'Wet', total: 100 });
  });
});

describe('An answer that hides others', () => {
  // Used both in the record and in the items, so the condition names $root to read the one answer
  // of the dialog from either place.
  const reason = text('reason', { showIf: '!$root.isUrgent' });
  const list: Field = { type: Repeat, identifier: 'list', fields: [text('name'), reason] };
  const ask: Field = { type: FieldType.ActionGroup, showOn: 'Close', fields: [text('isUrgent')] };
  const fields = [reason, text('old', { showIf: 'false' }), list, ask];

  // An urgent closing hides the reasons, so they are missing from what is sent, in the list too.
  // The old answer was hidden before the action and is still sent as stored.
  it('to an action leaves them out of what is sent, as in the form, and nothing that was stored hidden', async () => {
    const stored = { reason: 'Rain', old: 'kept', list: [{ _id: '1', name: 'Hall', reason: 'Wet' }] };
    // The form works on a copy, so the object that the expectations compare with can't change
    // along with the record.
    const form = await Scenario.openSection(fields, { record: structuredClone(stored) });
    expect(await form.take('Close')).toMatchObject(stored);
    expect(await form.take('Close', { isUrgent: 'yes' })).toMatchObject({
      old: 'kept',
      reason: undefined,
      list: [{ _id: '1', name: 'Hall', reason: undefined }],
    });
    expect(form.record).toMatchObject(stored);
  });
});

describe('A circle', () => {
  // Keeps warnings about circles out of the output and lets a test count them. Vitest calls a
  // function returned by this hook as a cleanup, and a spy is a function, so void keeps it from
  // being returned.
  beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());
  afterEach(() => void vi.restoreAllMocks());

  // Filling in the contact makes the group's own condition false, and hiding it would empty the
  // contact and show it again. The loop has to end with the question visible and answered, also
  // when the user writes another name.
  it('through a condition ends with the question shown, and its first answer', async () => {
    const contact = text('contact', { autofill: '$user.username' });
    const form = await Scenario.openSection([{ type: Group, showIf: 'contact == null', fields: [contact] }], {
      roles: ['Nurse'],
    });
    expect([form.isVisible('contact'), form.record['contact']]).toEqual([true, 'ann']);
    await form.answer('contact', 'bob');
    expect([form.isVisible('contact'), form.record['contact']]).toEqual([true, 'bob']);
  });

  // The weeks run from 11 to 62, in all 52 * 11 + 1326 = 1898. Net and tax depend on each other
  // and settle at 1898 / 1.2, about 1581.67. They stand before the total and the weeks, so changes
  // keep reaching them from outside, and these must not use up the rounds the circle needs.
  it('is given time after each change that comes from outside', async () => {
    const weeks = Array.from({ length: 52 }, (_, week) =>
      number(`w${week + 1}`, { bindTo: week ? `w${week} + 1` : 'opening' }),
    );
    const total = weeks.map(({ identifier }) => identifier).join(' + ');
    const form = await Scenario.openSection([
      number('opening'),
      number('tax', { bindTo: 'net * 0.2' }),
      number('net', { bindTo: 'total - (tax || 0)' }),
      number('total', { bindTo: total }),
      ...weeks,
    ]);
    await form.answer('opening', 11);
    expect(form.record['total']).toBe(1898);
    expect(form.record['net']).toBeCloseTo(1581.67, 2);
  });

  // Substituting one rule in the other gives share = price - share / 2, so two thirds of the
  // price. Rounding may keep the last digit moving for ever; that has to count as settled, without
  // a warning.
  it('rests where only the last digit of a fraction would go on changing', async () => {
    const fee = number('fee', { bindTo: 'share * 0.5' });
    const share = number('share', { bindTo: 'price - (fee || 0)' });
    for (const price of [100, 0.7, 1234.56]) {
      const form = await Scenario.openSection([number('price'), fee, share]);
      await form.answer('price', price);
      expect(form.record['share']).toBeCloseTo((price * 2) / 3, 8);
    }
    expect(console.warn).not.toHaveBeenCalled();
  });

  it('of many fields, each of which follows all others, ends in time with what they had first', async () => {
    const names = Array.from({ length: 20 }, (_, index) => `f${index}`);
    // Each field adds up all the others; its own place is taken by 0, so it does not refer to
    // itself directly.
    const sumWithout = (own: string) =>
      names.map((name) => (name === own ? 0 : `(${name} || 0)`)).join(' + ');
    // The rule stays empty until start is answered. The remainder of 7 keeps the values jumping,
    // so they don't approach a common result as in the test before.
    const fields = names.map((name) =>
      number(name, { bindTo: `start && (start + ${sumWithout(name)}) % 7` }),
    );
    const form = await Scenario.openSection([number('start'), ...fields]);
    const start = performance.now();
    await form.answer('start', 1);
    expect(performance.now() - start).toBeLessThan(5000);
    // These are the values of the first pass from top to bottom: 1, then 1 + 1 = 2, then 1 + 1 + 2
    // = 4, then 8 % 7 = 1. Later rounds would give other numbers, so they show that the first ones
    // were kept.
    expect(form.record).toMatchObject({ f0: 1, f1: 2, f2: 4, f3: 1 });
  });
});
