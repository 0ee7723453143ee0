/*
 * Gathers the sample fields that arrange or repeat others: messages, dividers, a carousel, a group
 * and several repeats. Two lists are built once and reused, the messages on their own and as
 * carousel pages, the tool fields in three repeats.
 */
import type { Field } from '../../shapes.ts';

/**
 * The three tool repeats share this array, so a field added here appears as a form, a table row
 * and a table column alike. The condition of toolDefect refers to toolBroken by its identifier.
 */
const tool: Field[] = [
  { type: 'Text', identifier: 'toolName', label: 'Tool', isRequired: true },
  { type: 'Number', identifier: 'toolCount', label: 'How many' },
  { type: 'Bool', identifier: 'toolBroken', label: 'Broken' },
  { type: 'Text', identifier: 'toolDefect', label: 'Defect', showIf: 'toolBroken == true' },
];

/**
 * Each name serves as label, template and part of the text: 'info' gives the help 'A message of
 * the kind *info*.' The return type makes the compiler check each object against Field here.
 */
const messages = ['info', 'success', 'warning', 'alert'].map((template): Field => ({
  type: 'Content',
  label: template,
  help: `A message of the kind *${template}*.`,
  template,
}));

/**
 * In toolForms the item expression is false for a toolCount of 0, the case its message is for. In
 * siteRows the read-only name field has the same identifier as the output name of the data source,
 * while siteRemark matches no output and is left to the person filling in the form.
 */
export const structure: Field[] = [
  {
    type: 'Content',
    label: 'Plain text',
    help: 'With **bold** words and a [link](https://harbour.example).',
  },
  ...messages,
  ...['', 'dashedDivider', 'dottedDivider', 'doubleDivider', 'space'].map((template): Field => ({
    type: 'Separator',
    template,
  })),
  {
    type: 'Carousel',
    identifier: 'carousel',
    label: 'Pages to turn',
    isRequired: true,
    templateConfig: { scrollTime: 8000 },
    fields: messages,
  },
  {
    type: 'Group',
    identifier: 'group',
    label: 'Group',
    icon: 'group',
    fields: [
      { type: 'Text', identifier: 'left', label: 'Left', width: 'Third', breakAfter: true },
      { type: 'Text', identifier: 'below', label: 'Below', width: 'TwoThirds' },
    ],
  },
  {
    type: 'Repeat',
    identifier: 'toolForms',
    label: 'Tools as forms',
    isRequired: true,
    maxLength: 5,
    addButtonLabel: 'Add a tool',
    itemLabel: 'Tool',
    validators: [{ type: 'ItemExpression', value: '$self.toolCount != 0', message: 'None of these' }],
    fields: tool,
  },
  {
    type: 'Repeat',
    identifier: 'toolRows',
    label: 'Tools as a table',
    template: 'HorizontalTable',
    sort: 'toolName',
    fields: tool,
  },
  {
    type: 'Repeat',
    identifier: 'toolColumns',
    label: 'Tools as columns',
    template: 'VerticalTable',
    fields: tool,
  },
  {
    type: 'Repeat',
    identifier: 'siteRows',
    label: 'Sites, from a collection',
    template: 'HorizontalTable',
    avoidDuplicates: true,
    dataSourceConfig: {
      type: 'Collection',
      id: 'sites',
      sort: 'name',
      findBy: 'code',
      outputs: { _id: 'id', _display: 'name', name: 'name', code: 'code' },
      outputFields: { _display: { type: 'Text', label: 'Site' }, code: { type: 'Text', label: 'Code' } },
      outputDescriptors: [{ output: 'code' }],
    },
    dataCapture: { barcode: true },
    fields: [
      { type: 'Text', identifier: 'name', label: 'Name', isReadOnly: true },
      { type: 'MultiText', identifier: 'siteRemark', label: 'Remark' },
    ],
  },
];
