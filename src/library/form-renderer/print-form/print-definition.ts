import { Definition, Field, FieldTemplate, FieldType } from '@sdk';

interface Place {
  isNested: boolean;
  isSummary: boolean;
}

const withoutContent: Partial<Record<FieldTemplate, FieldTemplate>> = {
  [FieldTemplate.CheckboxWithContent]: FieldTemplate.Checkbox,
  [FieldTemplate.RadioWithContent]: FieldTemplate.Radio,
};

/**
 * Rewrites a published form for paper, where nothing can be opened or turned over. A summary shows what was answered,
 * without help; the style sheet leaves out the options that nobody chose.
 */
export function toPrintDefinition(published: Definition, isSummary: boolean): Definition {
  const definition = structuredClone(published);
  definition.fields = rewriteAll(definition.fields, { isNested: false, isSummary });
  return definition;
}

function rewriteAll(fields: readonly Field[] = [], place: Place): Field[] {
  return fields.flatMap((field) => {
    const { showIf, visibleTo } = field;
    field.fields = rewriteAll(field.fields, { ...place, isNested: true });
    if (field.type === FieldType.Carousel)
      return field.fields.map((page) => ({ showIf, visibleTo, ...page }));
    if (place.isNested && place.isSummary && field.type === FieldType.Content) return [];
    rewrite(field, place);
    return [field];
  });
}

function rewrite(field: Field, { isSummary }: Place): void {
  const { template, type } = field;
  if (isSummary) {
    delete field.help;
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
  // A table has no room for what stands inside its columns.
  if (type === FieldType.Repeat && field.fields?.some(({ fields }) => fields?.length))
    field.template = FieldTemplate.Form;
}
