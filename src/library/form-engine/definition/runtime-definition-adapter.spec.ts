/*
 * Checks what RuntimeDefinitionAdapter makes of definitions: the whole, single fields and the
 * dependencies between them. `adapt` wraps fields in a minimal definition and runs the adapter of
 * the test bed; `adaptOne` puts the field in question first and answers just that one, with the
 * others there to be referred to. Expectations on dependencies compare identifiers or whole
 * fields, as a dependency is the runtime field itself and not its name.
 */
import { TestBed } from '@angular/core/testing';
import { CompoundType, DataSourceType, Definition, Field, FieldType, NodeType, ValidatorType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { normalizeRuntimeField } from './normalize-runtime-field';
import { RuntimeDefinitionAdapter } from './runtime-definition-adapter';

const { Text, Section, Group, Stepper, Step, Address, GeoLocation, Choice, Repeat } = FieldType;

const adapt = (fields?: Field[]) =>
  TestBed.inject(RuntimeDefinitionAdapter).transform({ identifier: 'visit', fields });

const names = (fields: RuntimeField[]) => fields.map(({ identifier }) => identifier);

async function adaptOne(field: Partial<Field>, ...others: Field[]): Promise<RuntimeField> {
  const { fields } = await adapt([{ type: Text, ...field }, ...others]);
  return fields[0];
}

describe('An adapted definition', () => {
  it('knows its fields and roles, and what was received', async () => {
    const received: Definition = {
      identifier: 'visit',
      type: CompoundType.Form,
      fields: [
        {
          type: Section,
          role: 'Nurse,Admin',
          transitions: [{ source: 'Start', target: 'Done', action: 'Close', role: 'Admin, Lead' }],
          fields: [{ type: Text, identifier: 'name', visibleTo: 'Doctor' }],
        },
        { type: Text, identifier: 'name' },
      ],
    };
    // One clone serves two checks: the input must come out unchanged, and `_original` must equal
    // it although the definition around it is reworked.
    const untouched = structuredClone(received);
    const adapter = TestBed.inject(RuntimeDefinitionAdapter);
    const definition = await adapter.transform(received);
    const [section, last] = definition.fields;

    expect(received).toEqual(untouched);
    expect(definition).toMatchObject({ type: CompoundType.Form, _original: untouched });
    // Both fields are called name. The map is filled in the order of the walk, so the later, outer
    // one replaces the one within the section.
    expect(definition.identifierFieldMap.get('name')).toBe(last);
    // In order of appearance and each once: the section's own, those of its transition, then
    // `visibleTo` of the field inside. The blank of ' Lead' stays, since roles are split at the
    // comma alone.
    expect(definition.roles).toEqual(['Nurse', 'Admin', ' Lead', 'Doctor']);
    expect(section.fields[0].parent).toBe(section);
    expect(section.transitions[0]).toMatchObject({ parent: section, roles: ['Admin', ' Lead'], tags: [] });
    expect(section).not.toHaveProperty('role');
    expect(await adapter.transform(definition)).toBe(definition);
  });

  it('has a list of fields even without any', async () => {
    expect((await adapt()).fields).toEqual([]);
  });

  it('takes no items into a list that no record could hold', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const isReadOnly = async (list: Partial<Field>) => (await adaptOne({ type: Repeat, ...list })).isReadOnly;
    expect([await isReadOnly({}), await isReadOnly({ identifier: 'tools' })]).toEqual([true, false]);
  });

  it('keeps definitions apart that are adapted at the same time', async () => {
    const adapter = TestBed.inject(RuntimeDefinitionAdapter);
    // An adapter that answers a promise makes `transform` wait after each field, so the two runs
    // take turns. Without it the first would be through its fields before the second begins, and
    // nothing would overlap.
    adapter.registerAdapters({ transform: () => Promise.resolve() });
    const [first, second] = await Promise.all(
      ['a', 'b'].map((identifier) =>
        adapt([
          { type: Text, showIf: 'x' },
          { type: Text, identifier: 'x', label: identifier },
        ]),
      ),
    );
    expect(first.fields[0].dependencies).toEqual([first.fields[1]]);
    expect(second.fields[0].dependencies).toEqual([second.fields[1]]);
  });
});

describe('An adapted field', () => {
  it('is complete, in a copy when asked', () => {
    const source: Field = { type: Text, visibleTo: 'Admin, Manager', variations: undefined };
    const copy = normalizeRuntimeField(source);
    expect(copy).toMatchObject({ visibleTo: ['Admin', ' Manager'], variations: [], isRequired: false });
    expect(source.visibleTo).toBe('Admin, Manager');
    expect(normalizeRuntimeField(source, false)).toBe(source);
  });

  it('is usable where members are of a type that they never have', async () => {
    // Each member takes another way out: the number 2027 becomes text, 'red' is no list and gives
    // an empty one, the null validator is left out, and the unknown `own` passes untouched. The
    // list in `visibleTo` turns into 'Nurse,Lead' and is split into the same two roles again.
    const received = {
      ...{
        identifier: 'x',
        label: 2027,
        format: 5,
        options: 'red',
        validators: [null, { type: 'Min', value: {} }],
      },
      ...{
        maxLength: '3',
        isRequired: 1,
        showIf: true,
        dataSourceConfig: { type: 'Users', sort: 5 },
        own: [5],
      },
      visibleTo: ['Nurse', 'Lead'],
    };
    vi.spyOn(console, 'warn').mockReturnValue();
    const field = await adaptOne(received as unknown as Field);
    expect(field).toMatchObject({ label: '2027', options: [], validators: [{ type: 'Min' }], own: [5] });
    expect(field).toMatchObject({ isRequired: false, visibleTo: ['Nurse', 'Lead'] });
    for (const member of ['format', 'maxLength', 'showIf']) expect(field).not.toHaveProperty(member);
    expect(field.sourceConfig).toMatchObject({ type: DataSourceType.Users, sort: undefined });
  });

  it('has its data source in runtime form, or none', async () => {
    // Both members are given, and `dataSourceConfig` goes before `dataSource`; neither stays on
    // the field.
    const field = await adaptOne({ dataSourceConfig: 'users, username', dataSource: 'myList' });
    expect(field.sourceConfig?.type).toBe(DataSourceType.Users);
    expect(field).not.toHaveProperty('dataSourceConfig');
    expect(field).not.toHaveProperty('dataSource');
    expect(await adaptOne({})).not.toHaveProperty('sourceConfig');
  });

  it('shows in a step only while the steppers around it show', async () => {
    const { fields } = await adapt([
      {
        type: Stepper,
        showIf: 'a',
        fields: [
          { type: Step, showIf: 'b' },
          { type: Step },
          { type: Group, fields: [{ type: Step, showIf: 'c' }] },
        ],
      },
    ]);
    const [step, plain, group] = fields[0].fields;
    // The condition of the stepper is put before that of a direct step, in brackets, and stands
    // alone for a step that has none. The step in the group has the group as its parent, which has
    // no condition, and keeps its own.
    expect([step.showIf, plain.showIf, group.fields[0].showIf]).toEqual(['(a) && (b)', 'a', 'c']);
  });

  it('names the parts of addresses and positions one by one', async () => {
    const parts = { visibleFields: ['autocomplete', 'street'], requiredFields: ['zoom', 'latlng'] };
    expect(await adaptOne({ type: Address, ...parts })).toMatchObject({
      autocomplete: true,
      visibleFields: ['street'],
      requiredFields: ['zoom', 'latlng'],
    });
    // No map is visible here, so 'latlng' turns into 'lat' and 'lng', put before 'zoom'. For the
    // address above, the same part stays as it is.
    expect((await adaptOne({ type: GeoLocation, ...parts })).requiredFields).toEqual(['lat', 'lng', 'zoom']);
  });
});

describe('The dependencies of a field', () => {
  const fields = ['a', 'b', 'x', 'toString'].map((identifier) => ({ type: Text, identifier }));
  const rule = (type: ValidatorType, value: string) => ({ type, value });
  const expression = { type: NodeType.Expression, value: 'a' };

  // Each row holds the end of the test name, the field and the identifiers expected, in the order
  // in which its expressions name them. A name without a field, such as `$root`, gives nothing.
  it.each<[string, Partial<Field>, string[]]>([
    ['the members that it reads', { bindTo: '$root.a + b' }, ['a', 'b']],
    ['what its rules read', { validators: [rule(ValidatorType.ItemExpression, 'b')] }, ['b']],
    ['nothing for the text of another rule', { validators: [rule(ValidatorType.Pattern, 'b')] }, []],
    [
      'what its variations read',
      { variations: [{ condition: 'a', validators: [rule(ValidatorType.Expression, 'x')] }] },
      ['a', 'x'],
    ],
    ['each once, and never itself', { identifier: 'own', showIf: 'own && a && a' }, ['a']],
    ['names that every record has', { showIf: 'a.toString()' }, ['a', 'toString']],
    ['nothing that only fills it once', { autofill: 'a' }, []],
    ['nothing of a broken expression', { showIf: 'a +' }, []],
    [
      'the inputs of an outside source',
      { type: Choice, dataSourceConfig: { type: DataSourceType.External, inputs: { q: 'b' } } },
      ['b'],
    ],
    [
      'the answers by which a source is filtered',
      {
        type: Choice,
        dataSourceConfig: { type: DataSourceType.Bucket, id: 'lifts', filter: { args: [expression] } },
      },
      ['a'],
    ],
  ])('are %s', async (_, field, expected) => {
    expect(names((await adaptOne(field, ...fields)).dependencies)).toEqual(expected);
  });

  it('are all fields of a name, the last first; conditions of transitions have them too', async () => {
    const { fields } = await adapt([
      { type: Section, transitions: [{ source: 'Start', target: 'End', action: 'Go', showIf: 'x > 1' }] },
      { type: Text, identifier: 'x', label: 'first' },
      { type: Text, identifier: 'x', label: 'second' },
      { type: Text, showIf: 'x' },
    ]);
    // The field offered last is put in front, so the second x precedes the first. `x > 1` of the
    // transition resolves to the same two.
    const bothFields = [fields[2], fields[1]];
    expect(fields[3].dependencies).toEqual(bothFields);
    expect(fields[0].transitions[0].dependencies).toEqual(bothFields);
  });
});
