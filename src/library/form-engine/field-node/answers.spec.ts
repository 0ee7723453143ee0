/*
 * Drives small forms through Scenario to check which answers survive when conditions hide them,
 * rules recompute them, lists are rebuilt or drafts are saved and reopened. The helpers below
 * build field definitions, and open wraps them in one section whose transitions allow Draft and
 * Send. A case then answers in an order that matters, because a value may come back, follow its
 * source or stay put depending on what was given before. Results are read from form.record, or
 * from what take yields for an action.
 */
import { Field, FieldTemplate, FieldType } from '@sdk';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { Scenario, ScenarioOptions } from '../testing/scenario';

/**
 * Number hides the global of that name here, so this file can't call it to convert a value.
 */
const { ActionGroup, Bool, Group, Hierarchy, Number, Repeat, Section, Text } = FieldType;

/**
 * The additions are spread last, so they win over the type and the name.
 */
const text = (identifier: string, more: Partial<Field> = {}): Field => ({ type: Text, identifier, ...more });
const number = (identifier: string, more: Partial<Field> = {}): Field => ({
  ...{ type: Number, identifier },
  ...more,
});
const bool = (identifier: string): Field => ({ type: Bool, identifier });
const list = (identifier: string, fields: Field[], more: Partial<Field> = {}): Field => ({
  ...{ type: Repeat, identifier, fields },
  ...more,
});
/**
 * The group has no identifier, so its fields answer into the record itself. The action must be
 * spelled as in the transitions of open.
 */
const asks = (action: string, ...fields: Field[]): Field => ({ type: ActionGroup, showOn: action, fields });

/** A form that can be kept for later, and sent. */
function open(fields: Field[], options?: ScenarioOptions): Promise<Scenario> {
  // Draft leads back to the state it started from, so a case can save and go on answering the same
  // form.
  const transitions = [
    { source: 'Start', target: 'Start', action: 'Draft' },
    { source: 'Start', target: 'Sent', action: 'Send' },
  ];
  return Scenario.open([{ type: Section, transitions, fields }], options);
}

describe('What is kept aside', () => {
  const risk = text('risk', { showIf: 'hazard' });

  it('stays there with a draft, also where what stands around it shows', async () => {
    const group: Field = {
      type: Group,
      showIf: 'hot',
      fields: [bool('guard'), text('who', { showIf: 'guard' })],
    };
    const form = await open([bool('hot'), group]);
    await form.answer('hot', true);
    await form.answer('guard', true);
    await form.answer('who', 'Ann');
    await form.answer('guard', false);
    await form.save('Draft');
    // The group still shows because hot is true; only the field's own condition hides it. The
    // assertion makes an action that yields nothing throw, instead of passing for an absent
    // answer.
    expect((await form.take('Send'))!['who']).toBeUndefined();
    await form.answer('guard', true);
    expect(form.record['who']).toBe('Ann');
  });

  it('stays with its item when several are made of the same record', async () => {
    const form = await open([list('sites', [bool('hazard'), risk])]);
    // Both items carry the same _id, so the id can't tell which of them a kept answer belongs to.
    for (let count = 0; count < 2; count++) await form.add('sites', { _id: 'acme', _display: 'Acme' });
    await form.answer('sites[0].hazard', true);
    await form.answer('sites[0].risk', 'Loose board');
    await form.answer('sites[0].hazard', false);
    await form.save('Draft');
    // The other item is opened first: an answer tied to the wrong one would surface here.
    await form.answer('sites[1].hazard', true);
    expect(JSON.stringify(form.record)).not.toContain('Loose board');
    await form.answer('sites[0].hazard', true);
    // The empty pattern accepts whatever the second item holds, but the array must have exactly
    // two.
    expect(form.record['sites']).toMatchObject([{ risk: 'Loose board' }, {}]);
  });

  it('stays with its item in a list that follows another, when several are made of the same record', async () => {
    const ordered = list('ordered', [text('name')]);
    const delivered = list('delivered', [text('name'), text('missing')], { bindTo: 'ordered' });
    const form = await open([ordered, delivered]);
    // Again one _id for both lines. Matching by id alone could hand Blade, noted for Saw, to the
    // Axe that moves up to index 0.
    for (const name of ['Saw', 'Axe']) await form.add('ordered', { _id: 'acme', name });
    await form.answer('delivered[0].missing', 'Blade');
    await form.answer('delivered[1].missing', 'Handle');
    await form.remove('ordered', 0);
    expect(form.record['delivered']).toMatchObject([{ name: 'Axe', missing: 'Handle' }]);
  });

  // Without a condition only the injury inside the item is hidden. With accident the list goes
  // too, so what is known of its items has to return along with it.
  it.each([undefined, 'accident'])(
    'comes back in a list after a draft, the list shown if: %s',
    async (showIf) => {
      const injury = text('injury', { showIf: '$root.accident' });
      const form = await open([bool('accident'), list('people', [text('name'), injury], { showIf })]);
      await form.answer('accident', true);
      await form.add('people');
      await form.answer('people[0].name', 'Ann');
      await form.answer('people[0].injury', 'Cut');
      await form.answer('accident', false);
      await form.save('Draft');
      await form.answer('accident', true);
      expect(form.record['people']).toMatchObject([{ name: 'Ann', injury: 'Cut' }]);
    },
  );

  it('by an answer to an action comes back with another answer, also in items', async () => {
    // Reading closed from $root lets one definition serve both in the form and in an item.
    const note = text('note', { showIf: '!$root.closed' });
    const form = await open([note, list('items', [note]), asks('Draft', bool('closed'))]);
    await form.answer('note', 'Long tale');
    await form.add('items');
    await form.answer('items[0].note', 'Short tale');
    await form.save('Draft', { closed: true });
    // Both notes contain this word, so one search covers the record and its items.
    expect(JSON.stringify(form.record)).not.toContain('tale');
    await form.save('Draft', { closed: false });
    expect(form.record).toMatchObject({ note: 'Long tale', items: [{ note: 'Short tale' }] });
  });
});

it('A line that was corrected in a list which follows another stays with a draft, until its source changes', async () => {
  const lines = (name: string, more?: Partial<Field>) => list(name, [number('amount'), text('note')], more);
  const form = await open([lines('ordered'), lines('delivered', { bindTo: 'ordered' })]);
  await form.add('ordered', { amount: 10 });
  // The source says 10. The correction to 8 must outlast the draft, as long as that 10 stays.
  await form.answer('delivered[0].amount', 8);
  await form.answer('delivered[0].note', 'Two broken');
  await form.save('Draft');
  expect(await form.take('Send')).toMatchObject({ delivered: [{ amount: 8, note: 'Two broken' }] });
  // Going from 10 to 12 replaces the corrected 8. The note stays, since nothing changed in its
  // source.
  await form.answer('ordered[0].amount', 12);
  expect(form.record['delivered']).toMatchObject([{ amount: 12, note: 'Two broken' }]);
});

it.each([FieldTemplate.Form, FieldTemplate.VerticalTableMobile])(
  'The items of a list hold the same whether they are shown as forms or in a table: %s',
  async (template) => {
    // With rate 50, extra becomes 50 * 2 = 100 once urgent is true. With price 200, off is 0 until
    // the action brings percent 10, then 200 * 10 / 100 = 20.
    const fields = [
      number('extra', { showIf: '$root.urgent', autofill: '$root.rate * 2' }),
      number('price'),
      number('off', { showIf: 'price', autofill: 'price * ($root.percent || 0) / 100' }),
    ];
    const form = await open([
      number('rate'),
      bool('urgent'),
      list('lines', fields, { template }),
      asks('Send', number('percent')),
    ]);
    await form.answer('rate', 50);
    await form.add('lines');
    await form.answer('lines[0].price', 200);
    await form.answer('urgent', true);
    expect(await form.take('Send', { percent: 10 })).toMatchObject({ lines: [{ extra: 100, off: 20 }] });
  },
);

it('An automatic value goes on following what the opening of an item has answered first', async () => {
  const machines = list('machines', [number('amount', { autofill: '10' })]);
  const form = await open([
    number('down', { showIf: 'machines', autofill: 'machines.at(0).amount * 0.5' }),
    machines,
  ]);
  await form.add('machines');
  // Opening the item fills in 10, and half of it is 5. That 5 must still count as given by a rule,
  // or the later 100 could not turn it into 50.
  expect(form.record['down']).toBe(5);
  await form.answer('machines[0].amount', 100);
  expect(form.record['down']).toBe(50);
});

it('An automatic value comes from no moment in which the rest of an item was still opening', async () => {
  // The group stands before the field that hides it, so its condition could hold for a moment
  // while the item opens. A rate of 1 taken then must not come back in place of 5.
  const group = { type: Group, showIf: '!isFixed', fields: [number('rate', { autofill: '$root.rate' })] };
  const lines = list('lines', [group, text('isFixed', { bindTo: '$root.isFixed' })]);
  const form = await open([number('rate'), text('isFixed'), lines]);
  await form.answer('rate', 1);
  await form.answer('isFixed', 'yes');
  await form.add('lines');
  await form.answer('rate', 5);
  await form.answer('isFixed', null);
  expect(form.record['lines']).toMatchObject([{ rate: 5 }]);
});

it('An action waits for what follows from its answers', async () => {
  const unit = (id: string) => ({
    id,
    label: id,
    path: [{ id, label: id }],
    parentId: 'root',
    childCount: 0,
  });
  // The place is derived from code through a loader that answers with a promise, so it arrives
  // later than the code itself.
  const place = { type: Hierarchy, identifier: 'place', bindTo: 'code' };
  const form = await open([place, asks('Draft', text('code')), asks('Send', text('code'))], {
    providers: [{ provide: HierarchyUnitLoader, useValue: { getUnit: async (id: string) => unit(id) } }],
  });
  await form.save('Draft', { code: 'berth-1' });
  expect(form.record).toMatchObject({ place: { id: 'berth-1' } });
  // The second code must replace berth-1, which the draft has already left in the record.
  expect(await form.take('Send', { code: 'berth-2' })).toMatchObject({ place: { id: 'berth-2' } });
});

it('An action takes along what arrives while it asks', async () => {
  const form = await open([text('place'), asks('Send', text('reason'))]);
  // Only reason is asked by the action; place belongs to the form around it and must be sent as
  // well.
  const answers = { reason: 'Done', place: 'Quay' };
  expect(await form.take('Send', answers)).toMatchObject(answers);
});

it('A question that nobody saw is not answered by the opening of the form', async () => {
  // The condition holds only until phone is filled from the user. An automatic answer from that
  // moment would claim something that nobody was asked.
  const why = text('why', { showIf: 'phone == null', autofill: "'Has none'" });
  const fields = [why, text('phone', { bindTo: '$user.username' })];
  const form = await open(fields, { roles: ['Nurse'] });
  expect((await form.take('Send'))!['why']).toBeUndefined();
  // A stored answer is different: it stays, even though phone has a value and the condition fails.
  const stored = await open(fields, { roles: ['Nurse'], record: { why: 'Lost it', phone: 'ann' } });
  expect(await stored.take('Send')).toMatchObject({ why: 'Lost it' });
});

describe('A draft that is opened again', () => {
  it.each([
    ['above', ['half', 'price']],
    ['below', ['price', 'half']],
  ])('knows what a rule gave, also %s what is computed anew', async (_, order) => {
    const fields: Record<string, Field> = {
      half: number('half', { autofill: 'price / 2' }),
      price: number('price', { bindTo: 'pieces * 10' }),
    };
    // The stored half equals 20 / 2, so it counts as the rule's. Price is computed anew as 3 * 10
    // = 30, and half must follow to 15 in either order of the fields.
    const form = await open([number('pieces'), ...order.map((name) => fields[name])], {
      record: { pieces: 3, price: 20, half: 10 },
    });
    expect(form.record).toMatchObject({ price: 30, half: 15 });
  });

  it('keeps what the user gave, also where a rule would give the same for a while', async () => {
    // The rule would give 10 for a price of 100, so the stored 20 is the user's. At 200 the rule
    // gives 20 as well, which must not make it the owner: at 300 it would write 30.
    const form = await open([number('price'), number('discount', { autofill: 'price * 0.1' })], {
      record: { price: 100, discount: 20 },
    });
    await form.answer('price', 200);
    await form.save('Draft');
    await form.answer('price', 300);
    expect(form.record['discount']).toBe(20);
  });

  it('goes on following the answers that its rules were made of', async () => {
    const discount = number('discount', { showIf: 'price > 100', autofill: 'price * 0.1' });
    const form = await open([number('price'), discount]);
    await form.answer('price', 200);
    await form.reopen();
    await form.answer('price', 1000);
    expect(form.record['discount']).toBe(100);
    await form.answer('discount', 90);
    await form.reopen();
    // The rule would now give 200, but the 90 typed before reopening belongs to the user.
    await form.answer('price', 2000);
    expect(form.record['discount']).toBe(90);
  });
});

it.each([
  ['before', ['name', 'hasCar']],
  ['after', ['hasCar', 'name']],
])('An automatic value comes also when its source is answered %s the group shows', async (_, order) => {
  // If name comes first, the rule has to run when the group shows, which FieldNode does through
  // fillInside. If it comes second, the change of name itself must trigger the rule.
  const owner: Field = { type: Group, showIf: 'hasCar', fields: [text('owner', { autofill: 'name' })] };
  const form = await open([text('name'), bool('hasCar'), owner]);
  const answers: Record<string, unknown> = { name: 'Ann', hasCar: true };
  for (const name of order) await form.answer(name, answers[name]);
  expect(form.record['owner']).toBe('Ann');
});
