/*
 * Lists sample fields for typed answers: text, contact details, numbers, money and a code with a
 * fixed pattern.
 */
import type { Field } from '../../shapes.ts';

/**
 * totalWeight is read-only and computed from its two neighbours by identifier: a quantity of 3 and
 * a weight of 2.5 give 7.5, and a missing one gives null. In the pattern of code the backslash is
 * doubled because a string literal would drop a single one; AB-12 matches, while ab-12 and AB12 do
 * not.
 */
export const texts: Field[] = [
  {
    type: 'Text',
    identifier: 'text',
    label: 'Text',
    help: 'One line, at most **40** characters.',
    placeholder: 'Type or scan',
    isRequired: true,
    maxLength: 40,
    dataCapture: { barcode: true },
    isSearchable: true,
  },
  { type: 'MultiText', identifier: 'multiText', label: 'Several lines', maxLength: 500 },
  { type: 'Phone', identifier: 'phone', label: 'Phone', width: 'Half' },
  {
    type: 'Email',
    identifier: 'email',
    label: 'E-mail',
    width: 'Half',
    validators: [{ type: 'Email', message: 'No e-mail address' }],
  },
  { type: 'Website', identifier: 'website', label: 'Website' },
  {
    type: 'Number',
    identifier: 'quantity',
    label: 'Quantity',
    width: 'Third',
    precision: 0,
    validators: [
      { type: 'Min', value: 1, message: 'At least 1' },
      { type: 'Max', value: 1000, message: 'At most 1000' },
    ],
  },
  { type: 'Number', identifier: 'weight', label: 'Weight in kg', width: 'Third', precision: 2 },
  {
    type: 'Number',
    identifier: 'totalWeight',
    label: 'Total weight',
    width: 'Third',
    precision: 2,
    isReadOnly: true,
    bindTo: 'quantity && weight ? quantity * weight : null',
  },
  { type: 'Cost', identifier: 'cost', label: 'Cost', currency: 'GBP' },
  {
    type: 'Text',
    identifier: 'code',
    label: 'Code',
    validators: [{ type: 'Pattern', value: '^[A-Z]{2}-\\d+$', message: 'Like AB-12' }],
  },
];
