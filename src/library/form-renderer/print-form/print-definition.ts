import { Definition, Field, FieldTemplate, FieldType, FormData, isDictionary } from '@sdk';

/** The records that hold a field's answers: the submission itself, or the items of the repeat around the field. */
type Records = readonly Record<string, unknown>[];

interface Place {
  records: Records;
  isNested: boolean;
  isSummary: boolean;
}

const withoutContent: Partial<Record<FieldTemplate, FieldTemplate>> = {
  [FieldTemplate.CheckboxWithContent]: FieldTemplate.Checkbox,
  [FieldTemplate.RadioWithContent]: FieldTemplate.Radio,
};

/**
 * Rewrites a published form for paper, where nothing can be opened or turned over. A summary shows what was answered,
 * without help and the options that nobody chose.
 */
export function toPrintDefinition(published: Definition, record: FormData, isSummary: boolean): Definition {
  const definition = structuredClone(published);
  definition.fields = rewriteAll(definition.fields, { records: [record], isNested: false, isSummary });
  return definition;
}

/** Also of an answer that was stored when only one was allowed. */
export const listOf = (answer: unknown): unknown[] => (answer == null ? [] : [answer].flat());

export function recordsBelow({ identifier = '', type }: Field, records: Records): Records {
  return type === FieldType.Repeat
    ? records.flatMap((record) => listOf(record[identifier])).filter(isDictionary)
    : records;
}

function rewriteAll(fields: readonly Field[] = [], place: Place): Field[] {
  return fields.flatMap((field) => {
    const records = recordsBelow(field, place.records);
    field.fields = rewriteAll(field.fields, { ...place, records, isNested: true });
    if (place.isNested && field.type === FieldType.Carousel) return field.fields;
    if (place.isNested && place.isSummary && field.type === FieldType.Content) return [];
    rewrite(field, place);
    return [field];
  });
}

function rewrite(field: Field, { isSummary, records }: Place): void {
  const { template, type } = field;
  if (isSummary) {
    delete field.help;
    // The options of a survey are its columns.
    if (type !== FieldType.Survey) keepChosenOptions(field, records);
  } else if (type === FieldType.Choice && template === FieldTemplate.DropDown) {
    field.template = FieldTemplate.Radio;
    field.columnCount = 2;
  }
  if (template === FieldTemplate.OptionWithContent)
    field.template = type === FieldType.MultiChoice ? FieldTemplate.Checkbox : FieldTemplate.Radio;
  else if (template && withoutContent[template]) field.template = withoutContent[template];
  field.options?.forEach((option) => delete option.content);
  if (type === FieldType.Step || type === FieldType.Stepper) field.type = FieldType.Group;
  if (type === FieldType.Bool) field.template = FieldTemplate.Checkbox;
}

function keepChosenOptions(field: Field, records: Records): void {
  const chosen = new Set(records.flatMap((record) => listOf(record[field.identifier ?? ''])));
  field.options = field.options?.filter(({ identifier }) => chosen.has(identifier));
}
