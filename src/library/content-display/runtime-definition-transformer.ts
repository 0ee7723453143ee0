import { Service } from '@angular/core';
import { Field } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { normalizeRuntimeField } from '@library/form-engine/definition/normalize-runtime-field';

/** A definition or a page as it is published; the fields of a page carry their values. */
export interface PublishedPage {
  fields?: Field[];
  [member: string]: unknown;
}

export interface RuntimePage {
  fields: RuntimeField[];
  /** As it was received. */
  _original: PublishedPage;
  [member: string]: unknown;
}

/** Makes what is only shown ready, without the links and rules that a form needs. */
@Service()
export class RuntimeDefinitionTransformer {
  transform(received: PublishedPage | RuntimePage): RuntimePage {
    if (isRuntimePage(received)) return received;
    const { fields = [], ...page } = structuredClone(received);
    return {
      ...page,
      fields: fields.map(prepare),
      _original: received,
    };
  }
}

/** With the columns that a list of links may bring. */
function prepare(field: Field): RuntimeField {
  field.fields?.forEach(prepare);
  return normalizeRuntimeField(field, false);
}

const isRuntimePage = (page: PublishedPage | RuntimePage): page is RuntimePage => page['_original'] != null;
