import { Injector } from '@angular/core';
import { DataSeed, Field, FieldType, ValidatorType } from '@sdk';
import { ScopeManager } from '../scope/scope-manager';
import { startScope } from '../scope/start-scope';
import { Scenario } from '../testing/scenario';

/**
 * In this file `Number` is the field type and hides the global of that name.
 */
const { Text, Number, Group, Section, Repeat, Choice, MultiChoice, Survey, Lookup, ActionGroup, Step } =
  FieldType;

/**
 * The answer that most conditions and variations below read. Tests spread `kind` and `note` into
 * new objects rather than change them, as they are shared.
 */
const kind: Field = { type: Text, identifier: 'kind' };
const note: Field = { type: Text, identifier: 'note' };

describe('A condition', () => {
  const places: Field = { type: Repeat, identifier: 'places', fields: [{ type: Text, identifier: 'name' }] };
  // The group has no identifier, so `note` and `places` lie in the record itself, beside `kind`.
  const details: Field = { type: Group, showIf: "kind == 'x'", fields: [note, places] };

  it('takes the answers away that it hides, for as long as it hides them', async () => {
    const form = await Scenario.openSection([kind, details]);
    await form.answer('kind', 'x');
    await form.answer('note', 'seen');
    await form.add('places', { name: 'Hall' });
    await form.answer('kind', 'y');
    // Going from 'x' to 'y' turns the group's `isRuledOut` from false to true, and only such a
    // change makes `show` settle the answers inside, the list with its items included.
    expect([form.isVisible('note'), form.record['note'], form.record['places']]).toEqual([
      false,
      undefined,
      undefined,
    ]);
    await form.answer('kind', 'x');
    expect(form.isVisible('note')).toBe(true);
    expect(form.record).toMatchObject({ note: 'seen', places: [{ name: 'Hall' }] });
  });

  it('leaves a record alone that opens with hidden answers', async () => {
    const answers = { note: 'seen', places: [{ name: 'Hall' }] };
    // The form gets a copy, so that `answers` still holds the original values to compare with.
    const form = await Scenario.openSection([kind, details], { record: structuredClone(answers) });
    // At the first judgement `wasRuledOut` is still undefined, which `show` passes on to
    // `settleAnswers` as a first time. The answers are then kept although their question is
    // hidden.
    expect([form.isVisible('note'), form.record]).toEqual([false, expect.objectContaining(answers)]);
    await form.answer('kind', 'x');
    expect(form.record).toMatchObject(answers);
  });
});

describe('An answer that several questions show', () => {
  it('stays as long as one of them shows', async () => {
    // Both questions share the entry `note` in the record. At 'y' the second one is hidden, but
    // the first has no condition and still needs the answer.
    const form = await Scenario.openSection([
      kind,
      note,
      { type: Group, showIf: "kind == 'x'", fields: [note] },
    ]);
    await form.answer('kind', 'x');
    await form.answer('note', 'seen');
    await form.answer('kind', 'y');
    expect(form.record['note']).toBe('seen');
  });

  it('is filled in by the one that shows', async () => {
    const form = await Scenario.openSection([
      kind,
      { ...note, showIf: "kind == 'x'", autofill: "'first'" },
      { ...note, showIf: "kind == 'y'", autofill: "'second'" },
    ]);
    const filled: unknown[] = [];
    // The way back to 'x' matters: the first field has to fill in its value again over the
    // 'second' that the other one left.
    for (const shown of ['x', 'y', 'x']) {
      await form.answer('kind', shown);
      filled.push(form.record['note']);
    }
    expect(filled).toEqual(['first', 'second', 'first']);
  });
});

describe('An automatic value', () => {
  // The first three count as empty, also an object whose only part is null. The others are
  // answers, however falsy: 0, false and an empty list have to stay.
  it.each<[unknown, unknown]>([
    [undefined, 'new'],
    ['', 'new'],
    [{ city: null }, 'new'],
    ['old', 'old'],
    [0, 0],
    [false, false],
    [[], []],
  ])('meets %o and gives %o', async (stored, expected) => {
    // For a value that is there the rule gives 'self', so a run that wrote over an answer would
    // show: a stored 0 would become 'self' instead of staying 0.
    const form = await Scenario.openSection([{ ...note, autofill: "$self == null ? 'new' : 'self'" }], {
      record: { note: stored },
    });
    expect(form.record['note']).toEqual(expected);
  });

  it('comes when the field, or what is around it, shows', async () => {
    const filled = { ...note, autofill: "'new'" };
    // The first field has a condition of its own; `inner` has none and depends on its group, whose
    // service calls `fillInside` when it shows.
    const form = await Scenario.openSection([
      kind,
      { ...filled, showIf: "kind == 'x'" },
      { type: Group, showIf: "kind == 'x'", fields: [{ ...filled, identifier: 'inner' }] },
    ]);
    expect([form.record['note'], form.record['inner']]).toEqual([undefined, undefined]);
    await form.answer('kind', 'x');
    expect([form.record['note'], form.record['inner']]).toEqual(['new', 'new']);
  });

  // The rule gives the text '2.34' and the record has to hold a number: one decimal makes it 2.3,
  // while -1 leaves the decimals as they are.
  it.each([
    [1, 2.3],
    [-1, 2.34],
  ])('is a number with %s decimals where its field takes one', async (precision, expected) => {
    const number = { type: Number, identifier: 'n', precision, autofill: "'2.34'" };
    const form = await Scenario.openSection([number]);
    expect(form.record['n']).toBe(expected);
  });
});

describe('A bound value', () => {
  // Gives 'x!' for 'x', and null as long as `kind` is empty.
  const bound = { ...note, bindTo: "kind ? kind + '!' : null" };

  it('follows what it reads, over anything typed', async () => {
    const form = await Scenario.openSection([kind, bound]);
    await form.answer('kind', 'x');
    // Typing into the bound field is no change of what it reads, so 'typed' stays until `kind`
    // changes.
    await form.answer('note', 'typed');
    expect(form.record['note']).toBe('typed');
    await form.answer('kind', 'y');
    expect(form.record['note']).toBe('y!');
    await form.answer('kind', '');
    expect(form.record['note']).toBeFalsy();
  });

  it('is stored with an action that follows at once', async () => {
    const form = await Scenario.openSection([kind, bound]);
    // Not awaited, so the rule is still waiting in the queue when the action is taken. The action
    // has to let it run first, or it would store 'x' without its 'x!'.
    form.enter('kind', 'x');
    expect(await form.take('Close')).toMatchObject({ kind: 'x', note: 'x!' });
  });

  it('follows also where another role fills in its stage, but not for those who only read', async () => {
    const go = { source: 'Start', target: 'Sent', action: 'Send' };
    const office = {
      type: Section,
      transitions: [{ ...go, role: 'Office' }],
      fields: [
        { type: Number, identifier: 'cost', bindTo: 'hours * 10' },
        { type: Text, identifier: 'clerk', autofill: '$user.username' },
      ],
    };
    const work = {
      ...office,
      transitions: [{ ...go, role: 'Nurse' }],
      fields: [{ type: Number, identifier: 'hours' }],
    };
    const open = (role: string) =>
      Scenario.open([work, office], {
        roles: [role],
        record: { hours: 2, cost: 10, _history: [{ state: 'Start', action: 'Send' }] },
      });
    const form = await open('Nurse');
    await form.answer('hours', 3);
    expect(await form.take('Send')).toMatchObject({ hours: 3, cost: 30 });
    expect(form.record).not.toHaveProperty('clerk');
    expect((await open('Guest')).record['cost']).toBe(10);
  });

  it('ends at the last of several changes', async () => {
    const form = await Scenario.openSection([kind, bound], { record: { kind: 'x', note: 'x!' } });
    // Both changes come before the rules run, so the field is judged by the last value; a run left
    // over from the first would show as 'y!'.
    form.enter('kind', 'y');
    form.enter('kind', 'x');
    await form.settle();
    expect(form.record['note']).toBe('x!');
  });
});

describe('A rule writes nothing', () => {
  // One field for each way a rule can write: a bound value, an automatic one and the only option
  // of a data source.
  const rules: Field[] = [
    { ...note, bindTo: "'today'" },
    { type: Text, identifier: 'first', autofill: "'today'" },
    { type: Choice, identifier: 'site', dataSourceConfig: 'users, name' },
  ];
  // A function, as a form may write into the record it is given. Each value differs from what its
  // rule would give: 'then' from 'today', and site 'a' from the only option 'b'.
  const record = () => ({ note: 'then', site: { _id: 'a', _display: 'A' }, _state: 'Start' });
  const dataLoader = { getOptions: async () => [{ _id: 'b', _display: 'B' }] };
  const transitions = [{ source: 'Start', target: 'End', action: 'Go', role: 'Lead' }];
  const past = [{ state: 'Old', action: 'Begin' }];

  it.each<[string, Field[], object]>([
    ['in print', rules, { print: true }],
    ['in a form that is switched off', rules, { disabled: true }],
    ['in a hidden group', [{ type: Group, showIf: 'false', fields: rules }], {}],
    [
      'in a section that others fill in',
      [
        {
          type: Section,
          transitions: [...transitions, { source: 'Old', target: 'Start', action: 'Begin' }],
          fields: rules,
        },
      ],
      { roles: ['Nurse'], record: { ...record(), _history: past } },
    ],
  ])('%s', async (_, fields, options) => {
    // The options come last, so the case with a section replaces the record by one that has a
    // history.
    const form = await Scenario.open(fields, { record: record(), dataLoader, ...options });
    expect(form.record).toMatchObject(record());
    // `toMatchObject` overlooks additional entries, so a value filled in here needs a check of its
    // own.
    expect(form.record['first']).toBeUndefined();
  });

  it('into the answers of a past action', async () => {
    const form = await Scenario.openSection([{ type: ActionGroup, identifier: 'closing', fields: rules }], {
      dataLoader,
    });
    const action = form.definition.identifierFieldMap.get('closing')!;
    // The past action gets a `ScopeManager` of its own, so that its answers are kept apart from
    // the form's; everything else comes from the form's injector.
    const injector = Injector.create({ providers: [ScopeManager], parent: form.injector });
    const revision = record();
    startScope(injector, action, revision, null);
    await form.settle();
    expect(revision).toEqual(record());
  });

  it('once the user has left', async () => {
    const form = await Scenario.openSection([kind, ...rules], { dataLoader });
    const left = form.record;
    form.enter('kind', 'x');
    form.leave();
    // Opening the form has filled in 'today'. With 'then' in its place, a queued rule that still
    // ran after `leave` would be seen; `settle` returns early once the service has ended.
    left['note'] = 'then';
    await form.settle();
    expect(left['note']).toBe('then');
  });
});

describe('The options of a data source', () => {
  const site: Field = { type: Choice, identifier: 'site', dataSourceConfig: 'users, name' };
  const option = (id: string): DataSeed => ({ _id: id, _display: `Site ${id}` });

  // All three types load options, but `offer` remembers them in `loaded` for a Choice alone, and
  // without that `choose` does nothing.
  it.each([
    [Choice, option('a')],
    [MultiChoice, undefined],
    [Survey, undefined],
  ])('answer a %s when there is only one', async (type, expected) => {
    const dataLoader = { getOptions: async () => [option('a')] };
    const form = await Scenario.openSection([{ ...site, type }], { dataLoader });
    expect(form.record['site']).toEqual(expected);
  });

  it('are chosen also when the question shows later', async () => {
    const dataLoader = { getOptions: async () => [option('a')] };
    const group = { type: Group, showIf: "kind == 'x'", fields: [site] };
    const form = await Scenario.openSection([kind, group], { dataLoader });
    expect(form.record['site']).toBeUndefined();
    // `choose` passes over a node that isn't open, so the option has to be taken up when the group
    // shows and has its fields filled.
    await form.answer('kind', 'x');
    expect(form.record['site']).toEqual(option('a'));
  });

  it('leave the only one as it was stored', async () => {
    const stored = { _id: 'a', _display: 'Old name' };
    const dataLoader = { getOptions: async () => [option('a')] };
    const form = await Scenario.openSection([site], { dataLoader, record: { site: stored } });
    // Compared by identity: where the identifiers agree, `choose` writes the content it found and
    // not the option, so 'Old name' isn't replaced by 'Site a'.
    expect(form.record['site']).toBe(stored);
  });

  it('come from the newest load, however late an older one answers', async () => {
    const answers: ((options: DataSeed[]) => void)[] = [];
    const getOptions = () => new Promise<DataSeed[]>((resolve) => answers.push(resolve));
    // The rule reads `kind` to make it a dependency, so that a change of it loads the options
    // anew: `answers[0]` belongs to the opening, `answers[1]` to the change.
    const form = await Scenario.openSection([kind, { ...site, bindTo: 'kind && site' }], {
      dataLoader: { getOptions },
    });
    await form.answer('kind', 'x');
    answers[1]([option('b'), option('c')]);
    // The older load answers last and with a single option. If it were taken, 'a' would be chosen
    // as the only one; of the two newer options none is.
    answers[0]([option('a')]);
    await form.settle();
    expect(form.optionsOf('site')).toEqual([option('b'), option('c')]);
    expect(form.record['site']).toBeFalsy();
  });
});

describe('A record that is looked up for a field', () => {
  const person: Field = {
    type: Lookup,
    identifier: 'person',
    dataSourceConfig: 'users, name',
    autofill: "['ann']",
  };

  async function open() {
    // Set when the form calls `get` while it opens, so it may be read only after `openSection` has
    // been awaited.
    let answer!: (seed: DataSeed | null) => void;
    const get = vi.fn(() => new Promise<DataSeed | null>((resolve) => (answer = resolve)));
    const form = await Scenario.openSection([person], { dataLoader: { get } });
    return { form, get, answer };
  }

  it('holds up actions until it has come', async () => {
    const { form, get, answer } = await open();
    expect(get).toHaveBeenCalledWith('ann');
    expect(await form.take('Close')).toBeUndefined();
    answer({ _id: 'ann', _display: 'Ann' });
    await form.settle();
    expect(await form.take('Close')).toMatchObject({ person: { _id: 'ann', _display: 'Ann' } });
  });

  // A Repeat keeps the whole record as its item, a MultiChoice just the identifier. `getOptions`
  // is there because a MultiChoice also loads its options.
  it.each<[FieldType, unknown]>([
    [Repeat, { _id: 'ann', _display: 'Ann' }],
    [MultiChoice, 'ann'],
  ])('is the first of several in a %s', async (type, expected) => {
    const dataLoader = { get: async (_id: string) => ({ _id, _display: 'Ann' }), getOptions: async () => [] };
    const form = await Scenario.openSection([{ ...person, type }], { dataLoader });
    expect(form.record['person']).toEqual([expected]);
  });

  it('gives way to what the user has chosen meanwhile', async () => {
    const { form, answer } = await open();
    await form.answer('person', { _id: 'bob', _display: 'Bob' });
    answer({ _id: 'ann', _display: 'Ann' });
    await form.settle();
    expect(form.record['person']).toMatchObject({ _id: 'bob' });
  });
});

describe('A variation', () => {
  const short = [{ type: ValidatorType.MaxLength, value: 2, message: 'Too long' }];
  // The first that applies wins. For 'x' both do, which gives 'Code'; with no answer only the
  // second does, which gives 'Text'; for 'y' neither does, and the field's own label returns.
  const variations = [
    { condition: "kind == 'x'", label: 'Code', validators: short },
    { condition: "kind != 'y'", label: 'Text' },
  ];

  it('renames the field and checks it by other rules', async () => {
    const form = await Scenario.openSection([kind, { ...note, label: 'Note', variations }]);
    expect(form.labelOf('note')).toBe('Text');
    await form.answer('kind', 'y');
    expect(form.labelOf('note')).toBe('Note');
    await form.answer('kind', 'x');
    expect(form.labelOf('note')).toBe('Code');
    await form.answer('note', 'abc');
    expect(form.errorOf('note')).toBe('Too long');
  });

  it('takes away only what the user has answered', async () => {
    const form = await Scenario.openSection([kind, { ...note, variations }], { record: { note: 'stored' } });
    await form.answer('kind', 'x');
    expect(form.record['note']).toBe('stored');
    // Two characters are within the limit of 2, so the answer is valid and goes only because its
    // question changes. The stored one survived the same kind of change, as nobody had answered it
    // here.
    await form.answer('note', 'ab');
    await form.answer('kind', 'y');
    expect(form.record['note']).toBeFalsy();
  });

  it('leaves a stored answer that the user only passed through', async () => {
    const form = await Scenario.openSection([kind, { ...note, variations }], { record: { note: 'stored' } });
    // Touched is what a control becomes when the user merely passes through it, so it can't serve
    // as the sign of an answer.
    form.controlOf('note').markAsTouched();
    await form.answer('kind', 'x');
    expect(form.record['note']).toBe('stored');
  });

  it('leaves a repeat its items', async () => {
    const fields = [{ ...note, isRequired: true }];
    const list = { type: Repeat, identifier: 'list', isRequired: true, variations, fields };
    const form = await Scenario.openSection([kind, list], { record: { kind: 'x' } });
    await form.add('list');
    // The variation replaces the rules of the list's own control; the fields of its items have to
    // keep theirs.
    expect(form.errorOf('list[0].note')).toBe('Required, please complete');
    await form.answer('list[0].note', 'a');
    expect(await form.take('Close')).toMatchObject({ list: [{ note: 'a' }] });
  });

  it('takes nothing that was answered in a list or a step', async () => {
    const step = { type: Step, identifier: 'step', variations, fields: [note] };
    const list = { type: Repeat, identifier: 'list', variations, fields: [note] };
    const record = { step: { _lastViewedAt: 'today' } };
    const form = await Scenario.openSection([kind, step, list], { record });
    await form.answer('note', 'a');
    await form.add('list');
    await form.answer('list[0].note', 'b');
    await form.answer('kind', 'x');
    // The new labels prove that both variations were applied, so the answers stayed because
    // `changeQuestion` leaves out fields that hold others, not because nothing happened.
    expect([form.labelOf('step'), form.labelOf('list')]).toEqual(['Code', 'Code']);
    expect(form.record).toMatchObject({ ...record, note: 'a', list: [{ note: 'b' }] });
  });
});

describe('What an input reports late', () => {
  const position: Field = { type: FieldType.GeoLocation, identifier: 'position', visibleFields: [] };
  const found = { lat: 1, lng: 2 };

  it('is taken also for a field that is never drawn, but not for one that is no longer asked for', async () => {
    const form = await Scenario.openSection([kind, { ...position, showIf: "kind != 'x'" }]);
    const field = form.field('position');
    // `give` answers whether the value was taken, which tells a late input if its result still
    // counts.
    expect([field.answer.give(found), form.record['position']]).toEqual([true, found]);
    await form.answer('kind', 'x');
    expect([field.answer.give(found), form.record['position']]).toEqual([false, undefined]);
  });

  it('is not taken where others fill in the form', async () => {
    const transitions = [{ source: 'Start', target: 'End', action: 'Go', role: 'Lead' }];
    const form = await Scenario.open([{ type: Section, transitions, fields: [position] }], {
      roles: ['Nurse'],
      record: { _history: [{ state: 'Start', action: 'Go' }] },
    });
    expect([form.field('position').answer.give(found), form.record['position']]).toEqual([false, undefined]);
  });
});
