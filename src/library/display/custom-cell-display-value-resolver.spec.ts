/*
 * Checks how the value and template of a table cell are found: from the row, from the column's own
 * function, from template text or from the first variation that holds. The rows of the first test
 * share one item and differ in their descriptor. The second test covers how numbers are written,
 * which depends on who reads the cell.
 */
import { TestBed } from '@angular/core/testing';
import { CellTemplate, CellTemplateType } from '@sdk';
import { writeNumbersIn } from '@library/foundation/number-text';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import {
  ColumnDisplayDescriptor,
  CustomCellDisplayValueResolver,
} from './custom-cell-display-value-resolver';
import { setUpDisplay } from './testing/set-up-display';

const row = { code: 'A', due: '2024-03-31', company: { name: 'Works' } };
const template: CellTemplate = { type: CellTemplateType.Lozenge, colour: 'info' };

// Index 0 must come out as '0', so zero isn't taken for an empty value, while the empty text
// between two files is dropped before joining. Of the variations the first fails for code 'A', the
// second holds, and the third holds as well but comes too late.
it.each<[string, ColumnDisplayDescriptor, ((item: object, index: number) => unknown) | undefined, object]>([
  ['a member of the row', { name: 'company.name' }, undefined, { value: 'Works' }],
  ['no member for a name that is no path', { name: 'site code' }, undefined, {}],
  ['what the column gives', { name: 'code' }, (_, index) => index, { value: '0' }],
  ['the label of what leads somewhere', { name: 'x' }, () => ({ href: 'tel:1', label: '1' }), { value: '1' }],
  [
    'the labels of several files',
    { name: 'x' },
    () => [{ label: 'a.pdf', attachmentId: '1' }, '', { label: 'b.pdf', attachmentId: '2' }],
    { value: 'a.pdf, b.pdf' },
  ],
  [
    'the address of a picture',
    { name: 'x', defaultTemplate: { type: CellTemplateType.Image } },
    () => ({ href: 'https://a.b/c', label: 'Logo' }),
    { value: 'https://a.b/c', template: { type: CellTemplateType.Image } },
  ],
  ['no empty text', { name: 'code' }, () => '', {}],
  [
    'a formatted template',
    { name: 'x', defaultCellValue: "{{code}} {{format(due, 'Date', 'dd/MM')}}", defaultTemplate: template },
    undefined,
    { value: 'A 31/03', template },
  ],
  [
    'the first variation that holds, without a template when it has none',
    {
      name: 'code',
      defaultTemplate: template,
      variations: [
        { condition: "code == 'B'", value: 'no' },
        { condition: "$item.code == 'A' && $user.id == 1", value: 'yes' },
        { condition: 'true', value: 'late' },
      ],
    },
    undefined,
    { value: 'yes', template: undefined },
  ],
])('shows %s', (_, columnDisplayDescriptor, value, expected) => {
  setUpDisplay({ provide: ContextProvider, useValue: { get: () => ({ user: { id: 1 } }) } });
  const resolver = TestBed.inject(CustomCellDisplayValueResolver);
  const cell = { columnConfig: { value }, columnDisplayDescriptor, item: row, index: 0 };
  // `toEqual` treats an undefined member as absent, so `{}` stands for neither value nor template.
  // A default template that slipped through would still fail the variation case.
  expect(resolver.getDisplayValue(cell)).toEqual(expected);
});

it('writes numbers as people do only where people read them', () => {
  writeNumbersIn('it');
  // The language of numbers is shared by the whole module, so it is set back even when an
  // expectation fails; otherwise later tests would write a decimal comma.
  onTestFinished(() => writeNumbersIn('en'));
  setUpDisplay({ provide: ContextProvider, useValue: { get: () => ({}) } });
  const show = (descriptor: Partial<ColumnDisplayDescriptor>, defaultCellValue?: string) =>
    TestBed.inject(CustomCellDisplayValueResolver).getDisplayValue({
      columnConfig: { value: () => 0.5 },
      columnDisplayDescriptor: { name: 'x', defaultCellValue, ...descriptor },
      item: { lat: 59.9 },
      index: 0,
    }).value;
  expect([show({}), show({}, '{{lat}}°')]).toEqual(['0,5', '59,9°']);
  const defaultTemplate = { type: CellTemplateType.Image };
  // A custom component or a picture address is read by the program, so 0.5 and 59.9 keep their
  // point: '59,9.png' would name another file.
  expect([show({ component: Object }), show({ defaultTemplate }, '{{lat}}.png')]).toEqual([
    '0.5',
    '59.9.png',
  ]);
});
