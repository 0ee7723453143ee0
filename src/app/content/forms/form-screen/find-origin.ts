import { formDataSegment } from '@app/core/route-segments';
import { FormDataParent, RequestOptions } from '@sdk';
import { FormDefinitions } from '../form-definitions';

/** A link to the record that another one was started from. */
export interface RecordOrigin {
  label: string;
  routerLink: string[];
}

export async function findOrigin(
  definitions: FormDefinitions,
  parent: FormDataParent | undefined,
  options?: RequestOptions,
): Promise<RecordOrigin | undefined> {
  const { id, bucket, seqId, definitionIdentifier } = parent ?? {};
  if (!id || !bucket) return undefined;
  const readLabel = async () => {
    if (!definitionIdentifier) return undefined;
    return (await definitions.get(definitionIdentifier, undefined, options)).label;
  };
  // The number says enough when the form cannot be read.
  const form = await readLabel().catch(() => undefined);
  return {
    label: [form, seqId ?? id].filter(Boolean).join(' - '),
    routerLink: ['/', formDataSegment, bucket, id],
  };
}
