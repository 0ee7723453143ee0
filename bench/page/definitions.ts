/*
 * Makes the definition and the starting record of a form to be measured. createForm lets the
 * builder of the kind turn names into fields, adds identifiers and labels, and wraps them all in
 * one section with a single transition. For 'lists' the builder ignores the names: there the size
 * decides how many lines the record holds.
 */
import { Definition, Field, FieldTemplate, FieldType, FormData, ValidatorType } from '@sdk';

const options = ['Good', 'Fair', 'Poor'].map((name) => ({ identifier: name, name }));

const types: Partial<Field>[] = [
  { type: FieldType.Text },
  { type: FieldType.MultiText },
  { type: FieldType.Phone },
  { type: FieldType.Email },
  { type: FieldType.Website },
  { type: FieldType.Number },
  { type: FieldType.Cost },
  { type: FieldType.Bool, template: FieldTemplate.Radio },
  { type: FieldType.Choice, template: FieldTemplate.DropDown, options },
  { type: FieldType.Choice, template: FieldTemplate.Radio, options },
  { type: FieldType.MultiChoice, options },
  { type: FieldType.Date },
  { type: FieldType.Time },
  { type: FieldType.DateTime },
  { type: FieldType.ZonedDateTime },
  { type: FieldType.Address, visibleFields: ['street', 'city'] },
  { type: FieldType.GeoLocation, visibleFields: ['lat', 'lng'] },
  { type: FieldType.FileList },
  { type: FieldType.ImageList },
  { type: FieldType.Signature },
];

/**
 * These serve as identifiers of the repeated fields, as terms of the total and as keys of the
 * record, which must agree.
 */
const lists = ['materials', 'labour', 'hire'];

const fieldsOf: Record<string, (names: string[]) => Field[]> = {
  /** Every tenth shows with the one before it. */
  form: (names) =>
    names.map((name, index) => ({
      type: FieldType.Text,
      isRequired: true,
      showIf: index % 10 === 9 ? `${names[index - 1]} != null` : undefined,
    })),
  /** Each follows from the one before it. */
  computed: (names) =>
    names.map((_, index) => ({
      type: FieldType.Number,
      bindTo: index ? `${names[index - 1]} + 1` : undefined,
    })),
  // The twenty types recur, so index 20 is a text field again. The copy gives each field an object
  // of its own.
  types: (names) => names.map((_, index) => ({ ...types[index % types.length] }) as Field),
  /** Each line of three lists reads the total of them all. */
  lists: () => {
    // The limit reads the root's total, so adding a line to one list concerns the cost fields of
    // all three.
    const validators = [
      { type: ValidatorType.Expression, value: '$root.total <= 1000', message: 'Too many' },
    ];
    const cost = { type: FieldType.Number, identifier: 'cost', label: 'Cost', validators };
    const total = { type: FieldType.Number, bindTo: lists.map((list) => `${list}.length`).join(' + ') };
    return [
      { ...total, identifier: 'total' },
      ...lists.map((identifier) => ({ type: FieldType.Repeat, identifier, fields: [cost] })),
    ];
  },
};

/**
 * The kind must be a key of fieldsOf, or the call throws.
 */
export function createForm(kind: string, names: string[]): { definition: Definition; record: FormData } {
  const transitions = [{ source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send' }];
  // The builder's field is spread last, so the identifiers that 'lists' sets replace those from
  // names, while its outer labels still come from names.
  const named = fieldsOf[kind](names).map((field, index) => ({
    identifier: names[index],
    label: names[index],
    ...field,
  }));
  // The names are shared out over the lists: 120 give 40 lines each, 100 give 33, as slice drops
  // the fraction. Each list later gets its own clone, so a change in one leaves the others alone.
  const lines = names.slice(0, names.length / lists.length).map((_id) => ({ _id, cost: 1 }));
  return {
    definition: {
      identifier: 'bench',
      fields: [{ type: FieldType.Section, label: 'All', transitions, fields: named }],
    },
    record: kind === 'lists' ? Object.fromEntries(lists.map((list) => [list, structuredClone(lines)])) : {},
  };
}
