/*
 * Checks the rewriting of a form for paper and the search for pictures on plain definitions,
 * without drawing anything. `section` puts fields one level down and `inside` takes them out again
 * after the rewrite. The level matters, because a summary drops content fields inside a container
 * but keeps those at the top.
 */
import { Definition, Field, FieldTemplate, FieldType } from '@sdk';
import { findPictures } from './find-pictures';
import { toPrintDefinition } from './print-definition';

/**
 * Each option has content, so that the test of the full form can see it removed.
 */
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

it('leaves out of a summary what nobody answers', () => {
  const form = section(
    choice('one'),
    { type: FieldType.Content, label: 'Mind the gap' },
    {
      type: FieldType.Carousel,
      fields: [{ type: FieldType.Content }, { type: FieldType.Text, identifier: 'note' }],
    },
  );
  const fields = inside(toPrintDefinition(form, true));
  // The content field goes, and the carousel gives way to its pages, of which the text remains:
  // three fields become two.
  expect(fields.map(({ identifier }) => identifier)).toEqual(['one', 'note']);
  expect(fields[0].help).toBeUndefined();
  // The rewrite works on a clone; the published form still has all its fields.
  expect(inside(form)).toHaveLength(3);
});

it('prints all pages of a carousel for those who see it, also at the top of a form', () => {
  // Pages inherit the carousel's conditions unless they have their own: the first becomes visible
  // to "guard", the second stays with "cook".
  const carousel: Field = {
    type: FieldType.Carousel,
    showIf: 'isHot',
    visibleTo: 'guard',
    fields: [{ type: FieldType.Content }, { type: FieldType.Content, visibleTo: 'cook' }],
  };
  const page = { type: FieldType.Content, showIf: 'isHot' };
  const pages = [
    { ...page, visibleTo: 'guard' },
    { ...page, visibleTo: 'cook' },
  ];
  const { fields } = toPrintDefinition(
    { identifier: 'a', fields: [carousel, ...section(carousel).fields!] },
    false,
  );
  // The carousel at the top yields two fields, which moves the section to index 2.
  expect(fields!.slice(0, 2)).toMatchObject(pages);
  expect(fields![2].fields).toMatchObject(pages);
});

it('prints lists as forms where a table would lack what stands inside their items', () => {
  const list = (...fields: Field[]): Field => ({
    type: FieldType.Repeat,
    template: FieldTemplate.HorizontalTable,
    fields,
  });
  const text: Field = { type: FieldType.Text, identifier: 'note' };
  // Text alone fits a table. A group or an inner list with fields of its own does not, so the
  // second and third lists become forms.
  const form = section(list(text), list({ type: FieldType.Group, fields: [text] }), list(list(text)));
  const templates = inside(toPrintDefinition(form, false)).map(({ template }) => template);
  expect(templates).toEqual([FieldTemplate.HorizontalTable, FieldTemplate.Form, FieldTemplate.Form]);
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
  const fields = inside(toPrintDefinition(form, false));
  // Five fields become six: the stepper turns into a group, and the carousel is replaced by its
  // two pages.
  expect(fields.map(({ type }) => type)).toEqual([
    Choice,
    MultiChoice,
    Bool,
    FieldType.Group,
    Content,
    Content,
  ]);
  expect(fields[0]).toMatchObject({ template: FieldTemplate.Radio, columnCount: 2, help: 'Look closely' });
  // The template of a choice with content depends on its type, here several answers and so
  // checkboxes. A yes-or-no field gets a checkbox whatever its template was.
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
  // The endings are in capitals to show that case doesn't count. The second line has no photos at
  // all and must add nothing.
  const record = {
    papers: [
      { id: '1', name: 'plan.PDF' },
      { id: '2', name: 'crane.JPG' },
    ],
    lines: [{ photos: [{ id: '3', name: 'bolt.png' }] }, {}],
  };
  // The PDF is passed over, and the ids follow the order of the fields in the form.
  expect(findPictures(form, record)).toEqual(['2', '3']);
});
