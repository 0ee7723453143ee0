/*
 * Checks how role lists are matched and texts sorted, then how the helpers for forms read a
 * definition and a record. The role cases run as tables, straight against functions taken out of
 * `RoleFunctions`. The form cases share two sections, `draft` and `review`, whose transitions
 * decide which states are listed and which section an action goes on with. The autofill case
 * builds a nested definition of its own, because the call changes the fields it is given.
 */
import type { Field, FormData } from '@sdk';
import { FieldTemplate, FieldType } from '@sdk';
import { FormFunctions } from './form-functions';
import { RoleFunctions } from './role-functions';

const { areRolesMatching, isPublishedFor, stringsCaseInsensitiveLocalCompare } = RoleFunctions;

// A missing or empty list of required roles lets everybody in, whereas the text '' splits into one
// empty name, which nobody can hold. That is why '' as a user's role does not meet 'Admin,'
// either. Names are compared with their case, so 'editor' is not 'Editor'.
it.each([
  [['Editor'], 'Admin, Editor', true],
  [['editor'], 'Admin, Editor', false],
  [[], undefined, true],
  [undefined, [], true],
  [['Editor'], '', false],
  ['', 'Admin,', false],
  [[''], '', false],
])('roles %j meet %j: %s', (userRoles, required, meets) => {
  expect(areRolesMatching(userRoles, required)).toBe(meets);
});

// Empty names are dropped here before the match: ' , ' becomes an empty list and asks for nothing,
// while 'Admin,' still asks for Admin.
it.each([
  [['Editor'], '', true],
  [undefined, ' , ', true],
  [['Editor'], 'Admin,', false],
  [['Editor'], ['Editor'], true],
])('users with roles %j see what is published for %j: %s', (userRoles, roles, isShown) => {
  expect(isPublishedFor(userRoles, roles)).toBe(isShown);
});

it('sorts texts whatever their case, missing ones last', () => {
  const sorted = ['b', null, 'A'].sort(stringsCaseInsensitiveLocalCompare);
  expect(sorted).toEqual(['A', 'b', null]);
  expect(stringsCaseInsensitiveLocalCompare('AB', 'ab')).toBe(0);
});

describe('FormFunctions', () => {
  const transition = (source: string, target: string, action: string, more = {}) => ({
    source,
    target,
    action,
    ...more,
  });
  // Its `Submit` ends in Review without a tag or `keepOpen`, so it must not count as going on,
  // unlike its `Next`.
  const draft = {
    type: FieldType.Section,
    roles: ['Worker'],
    transitions: [transition('Start', 'Review', 'Submit'), transition('Start', 'Start', 'Next')],
  };
  // The tag is in capitals to show that tags are compared whatever their case.
  const review = {
    type: FieldType.Section,
    roles: ['Lead'],
    transitions: [
      transition('Review', 'Review', 'Submit', { tags: ['NEXT'] }),
      transition('Review', 'Done', 'Close'),
    ],
  };
  const fields = [draft, { type: FieldType.Text }, review];

  it('stamps a new record and leaves what it holds', () => {
    const record: FormData = { _state: 'Review', name: 'Ann' };
    // `toBe` demands the same object back, as the record is stamped in place. Its state stays
    // Review instead of falling back to Start.
    expect(FormFunctions.amendFormData(record, { identifier: 'visit', version: 3 })).toBe(record);
    expect(record).toEqual({
      id: expect.stringMatching(/^[\da-f-]{36}$/),
      name: 'Ann',
      _state: 'Review',
      _history: [],
      _definitionIdentifier: 'visit',
      _definitionVersion: 3,
    });
    expect(FormFunctions.removeMetadataFields(record)).toEqual({ name: 'Ann' });
    // The metadata was left out of a copy, so the record itself must still have its id.
    expect(record.id).toBeDefined();
  });

  it('lists the states of a definition, each once', () => {
    // The transitions name Start, Review, Start, Start, Review, Review, Review, Done; the first
    // appearance of each sets the order.
    expect(FormFunctions.getStates({ fields })).toEqual(['Start', 'Review', 'Done']);
    expect(FormFunctions.getStates()).toEqual(['Start']);
  });

  it('finds the sections that an action leads into', () => {
    const targets = (action?: string, state?: string) =>
      FormFunctions.targetSectionNextCondition(fields, action, state);
    expect(targets('Next', 'Start')).toEqual([draft]);
    // Both sections have a `Submit` that ends in Review, but only the one in `review` carries the
    // tag.
    expect(targets('Submit', 'Review')).toEqual([review]);
    expect(targets('Close', 'Done')).toEqual([]);
    expect(targets('Submit')).toEqual([]);
    const saved = { _action: 'Submit', _state: 'Review' };
    expect(FormFunctions.canKeepEditingOnNext(fields, saved, 'Lead')).toBe(true);
    expect(FormFunctions.canKeepEditingOnNext(fields, saved, 'Worker')).toBe(false);
  });

  it('lets fields start with given values, whatever they hold', () => {
    const field = (identifier: string, type: FieldType, fields?: Field[]): Field => ({
      identifier,
      type,
      fields,
    });
    // `again` repeats the identifier of `name` inside a group and is filled too; `item` repeats it
    // inside a repeat and stays without an autofill.
    const [name, again, floor, count, item, seen, left] = [
      field('name', FieldType.Text),
      field('name', FieldType.Text),
      field('floor', FieldType.Number),
      field('count', FieldType.Number),
      field('name', FieldType.Text),
      field('seen', FieldType.DateTime),
      field('left', FieldType.Time),
    ];
    const group = field('group', FieldType.Group, [again, floor]);
    const repeat = field('repeat', FieldType.Repeat, [item]);
    const definition = { fields: [field('', FieldType.Section, [name, group, count, repeat, seen, left])] };
    // The name holds a quote, a backslash and a line break, each of which has to come out escaped
    // within a quoted text. '12 B' is no number and 'soon' no date, so those two fields get
    // nothing, while '-12.5' is written without quotes.
    const values = { name: "O'Brien\\\n", floor: '12 B', count: '-12.5', seen: 'soon', left: '17:05:00' };
    FormFunctions.amendDefinitionAutofills(definition, values);
    expect([name, again, floor, count, item, seen, left].map((each) => each.autofill)).toEqual([
      "'O\\'Brien\\\\\\n'",
      "'O\\'Brien\\\\\\n'",
      undefined,
      '-12.5',
      undefined,
      undefined,
      "'17:05:00'",
    ]);
  });

  it('gives content blocks their classes', () => {
    expect(FormFunctions.getContentClasses({}, true, FieldTemplate.Alert)).toEqual(['error', 'raised']);
    expect(FormFunctions.getContentClasses(null, false, FieldTemplate.Info)).toEqual([
      'info',
      'raised',
      'untinted-background',
      'inactive',
    ]);
    expect(FormFunctions.getContentClasses(null, true)).toEqual(['untinted-background']);
  });
});
