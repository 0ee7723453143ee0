import type { Field, Project } from './content/shapes.ts';

/** What a bucket stores: the fields and transitions of the forms that write into it. */
export function schemaOf(project: Project, bucket: string): object | undefined {
  const about = project.buckets.find(({ identifier }) => identifier === bucket);
  if (!about) return undefined;
  const forms = project.forms.filter((form) => form.bucket === bucket);
  const fields = forms.flatMap((form) => storedFields(form.fields));
  return {
    bucket,
    label: about.label,
    hasRollingVersion: about.hasRollingVersion ?? false,
    searchableMetaFields: ['_seqId'],
    fields: [...new Map(fields.map((field) => [field.identifier, field])).values()],
    transitions: forms.flatMap((form) => form.fields.flatMap(({ transitions = [] }) => transitions)),
  };
}

const containers = ['Section', 'Group', 'Stepper', 'Step', 'Survey', 'ActionGroup'];

/** Fields inside containers belong to the document itself, those inside a repeat to its items. */
function storedFields(fields: Field[]): Field[] {
  return fields.flatMap((field) => [
    ...(field.identifier ? [field] : []),
    ...(containers.includes(field.type) ? storedFields(field.fields ?? []) : []),
  ]);
}
