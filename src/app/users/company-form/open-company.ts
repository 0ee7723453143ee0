import { inject } from '@angular/core';
import { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { TranslateService } from '@ngx-translate/core';
import { CompaniesClient, Company } from '@sdk';

/** A company, or a new one. */
export async function openCompany({ id }: ContentOptions): Promise<ContentScreen<{ company?: Company }>> {
  const [companies, translate] = [inject(CompaniesClient), inject(TranslateService)];
  const [company, { CompanyForm }] = await Promise.all([
    id ? companies.get(String(id)) : undefined,
    import('./company-form'),
  ]);
  const title = company?.name ?? (translate.instant(SharedTermsTK.NewLabel) as string);
  return { component: CompanyForm, inputs: { company, title } };
}
