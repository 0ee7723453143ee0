import { Definition, Field, FieldTemplate, FieldType } from '@sdk';
import { findPictures } from './find-pictures';
import { toPrintDefinition } from './print-definition';

const options = ['a', 'b', 'c'].map((identifier) => ({ identifier, name: identifier, content: 'More' }));
const section = (...fields: Field[]): Definition => ({
  identifier: 'report',
  fields: [{ type: FieldType.Section, fields }],
});
const choice = (identifier: string, type = FieldType.Choice, template?: FieldTemplate): Field => ({
  type,
  identifier,
  template,
  help: 'Look closely',
  options,
});
const inside = ({ fields }: Definition) => fields![0].fields!;
const namesOf = (field: Field) => field.options?.map(({ identifier }) => identifier);

it('shows in a summary what was answered, wherever it was asked', () => {
  const form = section(
    choice('one'),
    choice('none'),
    choice('rating', FieldType.Survey),
    { type: FieldType.Repeat, identifier: 'lines', fields: [choice('kind', FieldType.MultiChoice)] },
    { type: FieldType.Content, label: 'Mind the gap' },
    {
      type: FieldType.Carousel,
      fields: [{ type: FieldType.Content }, { type: FieldType.Text, identifier: 'note' }],
    },
  );
  const record = { one: 'b', lines: [{ kind: ['a'] }, { kind: 'c' }] };
  const [one, none, rating, lines, ...others] = inside(toPrintDefinition(form, record, true));
  expect([one, none, rating, lines.fields![0]].map(namesOf)).toEqual([
    ['b'],
    [],
    ['a', 'b', 'c'],
    ['a', 'c'],
  ]);
  expect(one.help).toBeUndefined();
  expect(others.map(({ identifier }) => identifier)).toEqual(['note']);
  expect(inside(form)).toHaveLength(6);
});

it('lays a full form out for paper', () => {
  const { Choice, MultiChoice, Bool, Stepper, Step, Carousel, Content } = FieldType;
  const form = section(
    choice('one', Choice, FieldTemplate.DropDown),
    choice('many', MultiChoice, FieldTemplate.OptionWithContent),
    { type: Bool, identifier: 'yes', template: FieldTemplate.Buttons },
    { type: Stepper, fields: [{ type: Step }] },
    { type: Carousel, fields: [{ type: Content }, { type: Content }] },
  );
  const fields = inside(toPrintDefinition(form, {}, false));
  expect(fields.map(({ type }) => type)).toEqual([
    Choice,
    MultiChoice,
    Bool,
    FieldType.Group,
    Content,
    Content,
  ]);
  expect(fields[0]).toMatchObject({ template: FieldTemplate.Radio, columnCount: 2, help: 'Look closely' });
  expect([fields[1].template, fields[2].template]).toEqual([FieldTemplate.Checkbox, FieldTemplate.Checkbox]);
  expect(fields[1].options).toEqual(options.map(({ identifier, name }) => ({ identifier, name })));
});

it('finds the pictures among the files, also those of items', () => {
  const files = (identifier: string): Field => ({ type: FieldType.FileList, identifier });
  const form = section(files('papers'), {
    type: FieldType.Repeat,
    identifier: 'lines',
    fields: [files('photos')],
  });
  const record = {
    papers: [
      { id: '1', name: 'plan.PDF' },
      { id: '2', name: 'crane.JPG' },
    ],
    lines: [{ photos: [{ id: '3', name: 'bolt.png' }] }, {}],
  };
  expect(findPictures(form, record)).toEqual(['2', '3']);
});
