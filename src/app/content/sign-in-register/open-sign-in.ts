import { inject } from '@angular/core';
import { ActivatedRoute, Params } from '@angular/router';
import { answersIn } from '@app/core/address-params';
import { newSegment } from '@app/core/route-segments';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { toLiteral } from '@library/foundation/expressions/to-literal';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { DataSourceType, FormData, RequestOptions, judgeFailure } from '@sdk';
import { KnContentDataResolver } from '../kn-content-data-resolver';
import { ContentOptions, ContentScreen } from '../node/content-screen';
import { signInBucket } from './sign-in-entry';
import { SignInRecords } from './sign-in-records';
import { SignIn } from './sign-in/sign-in';

export interface SignInContent {
  definition: RuntimeDefinition;
  /** Absent for a new sign-in. */
  formData?: FormData;
  /** What waits on the device, when it is a sign-in that the platform does not know as it is now. */
  waiting?: FormData;
}

/** A new sign-in, or one to be continued: also one that has not reached the platform. */
export async function openSignIn({
  id = newSegment,
  signal,
}: ContentOptions): Promise<ContentScreen<SignInContent>> {
  const content = await load(String(id), { signal });
  return { component: SignIn, inputs: { ...content, title: content.definition.label } };
}

async function load(id: string, options?: RequestOptions): Promise<SignInContent> {
  const [content, signIns] = [inject(KnContentDataResolver), inject(SignInRecords)];
  const { snapshot } = inject(ActivatedRoute);
  const adapter = inject(RuntimeDefinitionAdapter);
  if (id === newSegment) {
    const definition = await content.getForm(signInBucket, undefined, options);
    fillIn(definition, answersIn(snapshot));
    return { definition };
  }
  const waiting = await signIns.findWaiting(id);
  if (waiting) {
    const { form, record, stored } = waiting;
    return { definition: await adapter.transform(form.form), formData: record, waiting: stored };
  }
  try {
    return await content.getFormData(signInBucket, id, false, options);
  } catch (error) {
    const formData = judgeFailure(error) === 'refused' ? undefined : signIns.findKnown(id);
    if (!formData) throw error;
    const form = signIns.findForm(formData);
    const definition = await (form
      ? adapter.transform(form)
      : content.getForm(signInBucket, formData._definitionVersion, options));
    return { definition, formData };
  }
}

/** The site is named by its item in the collection; all else stands for itself. */
function fillIn(definition: RuntimeDefinition, { location, ...answers }: Params): void {
  FormFunctions.amendDefinitionAutofills(definition, answers);
  const site = definition.identifierFieldMap.get('location');
  if (location && site?.sourceConfig?.type === DataSourceType.Collection) {
    site.autofill = toLiteral(String(location));
  }
}
