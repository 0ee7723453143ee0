/*
 * Loads what the company screen needs, the record and the component's code side by side, and
 * titles a new company with a general label.
 */
import { inject } from '@angular/core';
import { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { CompaniesClient, Company } from '@sdk';

/** A company, or a new one. */
export async function openCompany({
  id,
  signal,
}: ContentOptions): Promise<ContentScreen<{ company?: Company }>> {
  // Both are injected before the first await, because the injection context is gone after it.
  const [companies, text] = [inject(CompaniesClient), injectText()];
  const [company, { CompanyForm }] = await Promise.all([
    id ? companies.get(String(id), { signal }) : undefined,
    import('./company-form'),
  ]);
  const title = company?.name ?? text(SharedTermsTK.NewLabel);
  return { component: CompanyForm, inputs: { company, title } };
}
