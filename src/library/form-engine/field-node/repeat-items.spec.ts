/*
 * Checks items that are built directly, without inputs: their validity, the rules that still run
 * in them and the scopes in which those must rest. The last test covers a stored list with an
 * empty place. The items made here are not among those the form opened itself, so most tests end
 * them on their own.
 */
import { Injector } from '@angular/core';
import { Field, FieldType } from '@sdk';
import { ScopeManager } from '../scope/scope-manager';
import { startScope } from '../scope/start-scope';
import { Scenario, ScenarioOptions } from '../testing/scenario';
import { RepeatItem } from './repeat-items';

const { ActionGroup, Address, Carousel, Choice, Content, Repeat, Section, Text } = FieldType;

const name: Field = { type: Text, identifier: 'name' };
const list = (...fields: Field[]): Field => ({ type: Repeat, identifier: 'list', fields });

describe('An item without inputs', () => {
  it.each<[string, Field, object, boolean]>([
    ['a text', name, { name: 'Ann' }, true],
    ['no text', name, {}, false],
    ['an address', { type: Address, identifier: 'at' }, { at: { city: 'Oslo' } }, true],
    ['an empty address', { type: Address, identifier: 'at' }, { at: { city: '' } }, false],
    [
      'an address without a line that is asked for',
      { type: Address, identifier: 'at', visibleFields: ['address1', 'city'], requiredFields: ['city'] },
      { at: { address1: '5 Quay' } },
      false,
    ],
    ['items of its own', list(name), { list: [{ name: 'Ann' }] }, true],
    ['no items of its own', list(name), { list: [] }, false],
    ['pages that were turned', { type: Carousel, identifier: 'c', fields: [{ type: Content }] }, {}, true],
    ['no text where none is asked for', { ...name, showIf: 'false' }, {}, true],
  ])('is checked with %s', async (_, field, record, isValid) => {
    // Every row's field becomes required here, so an empty one is invalid unless a condition hides
    // it or, as with the carousel, the item drops its validators.
    const form = await Scenario.openSection([{ ...list({ ...field, isRequired: true }), identifier: 'all' }]);
    // The record is copied, so that nothing written into the item reaches the table of rows. The
    // last argument says that the item has no inputs.
    const item = new RepeatItem(
      form.definition.identifierFieldMap.get('all')!,
      { ...record },
      form.injector,
      false,
    );
    expect(item.control.valid).toBe(isValid);
    item.end();
    // An ended item takes its control out of that of the repeat, which would otherwise keep a
    // value for a record the form does not have.
    expect(form.controlOf('all').value).toEqual([]);
  });

  // Three ways for a value to arrive: a binding to the form's record and the item's own, an
  // automatic value, and a choice whose options come from a data source.
  const bound = list(
    { ...name, bindTo: '$root.name + $seed.first' },
    { ...name, identifier: 'note', autofill: "'new'" },
    { type: Choice, identifier: 'site', dataSourceConfig: 'users, name' },
  );
  const dataLoader = { getOptions: vi.fn(async () => [{ _id: 1, _display: 'Only' }]) };
  // Only a lead can take the action of this section, so for a nurse it is one that others fill in.
  const transitions = [{ source: 'Start', target: 'End', action: 'Go', role: 'Lead' }];
  const section: Field = { type: Section, transitions, fields: [name, bound] };

  it.each<[string, ScenarioOptions, string]>([
    ['in an open section', { roles: ['Lead'] }, 'AnnB'],
    ['in a section that others fill in', { roles: ['Nurse'] }, 'old'],
    ['in print', { roles: ['Lead'], print: true }, 'old'],
  ])('follows its rules %s, and loads no options', async (_, options, expected) => {
    const form = await Scenario.open([section], { record: { name: 'Ann' }, dataLoader, ...options });
    const record = { first: 'B', name: 'old' };
    const item = new RepeatItem(
      form.definition.identifierFieldMap.get('list')!,
      record,
      form.injector,
      false,
    );
    await form.settle();
    // With the rules at work, `$root.name` gives "Ann" and `$seed.first` gives "B", so the name
    // becomes "AnnB" and the note is filled in. Otherwise the record stays as it was, without a
    // note.
    expect(record).toEqual({ first: 'B', name: expected, ...(expected !== 'old' && { note: 'new' }) });
    expect(dataLoader.getOptions).not.toHaveBeenCalled();
    item.end();
  });

  it('leaves the answers of a past action alone', async () => {
    const form = await Scenario.openSection([{ type: ActionGroup, identifier: 'past', fields: [bound] }]);
    const past = Injector.create({ providers: [ScopeManager], parent: form.injector });
    // The item below gets this second scope as its parent instead of the form's own, which is what
    // keeps its binding from replacing "old".
    startScope(past, form.definition.identifierFieldMap.get('past')!, {}, null);
    const record = { first: 'B', name: 'old' };
    new RepeatItem(form.definition.identifierFieldMap.get('list')!, record, past, false);
    await form.settle();
    expect(record.name).toBe('old');
  });
});

it('An empty place in a stored list is no item', async () => {
  const stored = [null, { _id: 'a', name: 'Ann' }];
  const form = await Scenario.openSection([list(name)], { record: { list: stored } });
  await form.settle();
  expect(form.record['list']).toEqual(stored);
  // Index 0 means the first real item, though it is stored at place 1. The answer must reach that
  // record and leave the null before it.
  await form.answer('list[0].name', 'Eve');
  expect(form.record['list']).toEqual([null, { _id: 'a', name: 'Eve' }]);
});
