import { Component, inject, input, signal } from '@angular/core';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { LatestTask } from '@library/foundation/latest-task';
import { Autocomplete } from '@library/inputs/autocomplete/autocomplete';
import { Company, isAbortError } from '@sdk';
import { UserProvisioningProvider } from '../../user-provisioning-provider';
import { RequiredMark } from '../required-mark';

/** The company of a user. */
@Component({
  selector: 'kn-company-input',
  imports: [Autocomplete, RequiredMark],
  template: `
    <kn-autocomplete
      [control]="$any(control)"
      [label]="label()"
      [options]="companies()"
      nameProperty="name"
      (searchChange)="search($event)"
    >
      <kn-required-mark [control]="control" />
    </kn-autocomplete>
  `,
  providers: [provideValueAccessor(() => CompanyInput)],
})
export class CompanyInput extends KnControlValueAccessor<Company> {
  readonly label = input<string>();
  /** Their identifiers; all without it. */
  readonly editableCompanies = input<string[]>();

  protected readonly companies = signal<Company[] | undefined>(undefined);
  private readonly provider = inject(UserProvisioningProvider);
  private readonly text = injectText();
  private readonly latest = new LatestTask();

  protected async search(text?: string): Promise<void> {
    try {
      const found = await this.latest.run(() => this.provider.queryCompanies(text, this.editableCompanies()));
      this.companies.set(found.map((company) => this.markPreview(company)));
    } catch (error) {
      if (isAbortError(error)) return;
      console.error('CompanyInput: the companies did not load', error);
      this.companies.set([]);
    }
  }

  private markPreview(company: Company): Company {
    if (!company.isPreview) return company;
    return { ...company, name: `${this.text(CommonTK.PreviewLabel)} - ${company.name}` };
  }
}
