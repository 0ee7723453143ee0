/*
 * Turns an address below a table into what is to be opened there. The services are injected when
 * the function is created, because the returned one runs later, for each route. The checks go from
 * the specific to the general: first the detail mode, then users and companies, and what is left
 * concerns the submissions of a bucket.
 */
import { inject } from '@angular/core';
import { ActivatedRouteSnapshot, Router } from '@angular/router';
import { ContentType, TableSourceType } from '@sdk';
import type { ContentTarget } from '@app/content/node/content-screen';
import { newSegment } from '@app/core/route-segments';
import { AddableForms } from '../tables/addable-forms';
import type { TablePageConfig } from '../tables/table-page-config';

/** What an address below a table opens: a record, the detail page of one, or a new record. */
export function createFindBelow({ table, propertyDescriptors }: TablePageConfig) {
  const forms = inject(AddableForms);
  const router = inject(Router);
  const { identifier, source: bucket, sourceType } = table;

  return async ({ params, url }: ActivatedRouteSnapshot): Promise<ContentTarget> => {
    // Matrix parameters are among these: `mode` comes from the links of the rows, `$definition`
    // from add() of the bucket's manager.
    const { id, mode, $definition } = params as Record<string, string | undefined>;
    if (mode === 'detail') return { type: ContentType.Detail, identifier, id, bucket };
    if (sourceType === TableSourceType.Users) return { type: 'user', id };
    if (sourceType === TableSourceType.Company) return { type: 'company', id };
    // Any other last segment belongs to an existing submission.
    if (url.at(-1)?.path !== newSegment) return { type: ContentType.Form, bucket, id };
    // The form was chosen before navigating, so the user isn't asked again.
    if ($definition) return { type: ContentType.Form, identifier: $definition };
    const options = await forms.of(bucket!, propertyDescriptors.get('_definitionIdentifier'));
    const form = await forms.choose(options);
    if (!form) await router.navigate(['..']);
    return { type: ContentType.Form, identifier: form?.identifier };
  };
}
