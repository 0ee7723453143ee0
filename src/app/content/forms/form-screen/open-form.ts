import { inject } from '@angular/core';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { ErrorType, FormData, KnRequestError } from '@sdk';
import { ContentOptions, ContentScreen } from '../../node/content-screen';
import { Records } from '../../records/records';
import { FormDefinitions } from '../form-definitions';

export interface FormContent {
  definition: RuntimeDefinition;
  /** Absent for a new submission. */
  formData?: FormData;
}

/** A new submission, or one that the platform holds. */
export async function openForm(options: ContentOptions): Promise<ContentScreen<FormContent>> {
  const [content, { FormScreen }] = await Promise.all([load(options), import('./form-screen')]);
  return { component: FormScreen, inputs: { ...content, title: content.definition.label } };
}

/** A record comes with the definition that it was made with, or with the latest one. */
async function load(options: ContentOptions): Promise<FormContent> {
  const [records, definitions] = [inject(Records), inject(FormDefinitions)];
  const { identifier, version, bucket, id, hasRollingVersion, signal } = options;
  if (bucket && id) {
    const formData = await records.of(bucket).get(String(id), { signal });
    return { formData, definition: await definitions.getFor(formData, hasRollingVersion, { signal }) };
  }
  if (identifier) return { definition: await definitions.get(identifier, version, { signal }) };
  throw new KnRequestError('', ErrorType.NotFound);
}
