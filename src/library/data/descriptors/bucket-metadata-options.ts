/*
 * Works out the choices for those metadata properties whose values follow from the transitions of
 * the bucket or from the forms. The forms come through a callback that is called only in the cases
 * that need them, so asking for states or results loads nothing.
 */
import { BucketSchema, Definition, Option, isNotNull } from '@sdk';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';

/** The values that a metadata property of the bucket can take; nothing where any value can occur. */
export async function getSchemaMetadataFieldOptions(
  identifier: string,
  { bucket, transitions = [] }: BucketSchema,
  loadForms: () => Promise<Definition[]>,
): Promise<Option[] | undefined> {
  switch (identifier) {
    case FormDataMetadataField.State:
      return textOptions(transitions.map(({ target }) => target));
    case FormDataMetadataField.Result:
      return textOptions(transitions.map(({ result }) => result));
    case FormDataMetadataField.DefinitionIdentifier:
      // Only forms that write to this bucket count here, whereas a parent can come from any form.
      return (await loadForms()).filter((form) => form.bucket === bucket).map(formOption);
    case FormDataMetadataField.ParentDefinitionIdentifier:
      return (await loadForms()).map(formOption);
    case FormDataMetadataField.ParentBucket:
      return textOptions((await loadForms()).map((form) => form.bucket));
    default:
      return undefined;
  }
}

const formOption = ({ identifier, label = identifier }: Definition): Option => ({ identifier, name: label });

function textOptions(texts: (string | undefined)[]): Option[] {
  // Transitions without a result and repeated targets fall out: results of undefined and 'Done'
  // leave the one option 'Done'.
  const distinct = new Set(texts.filter((text) => isNotNull(text) && text !== ''));
  return [...distinct].map((text) => ({ identifier: text!, name: text! }));
}
