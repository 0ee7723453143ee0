/*
 * Lets the user search for a company and choose one. Typed text goes to the search object, whose
 * callback queries the provider within the companies allowed and marks previews. The results, the
 * progress and a failure flow back from that object into the autocomplete.
 */
import { Component, inject, input } from '@angular/core';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DataSearch } from '@library/data/data-search';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Autocomplete } from '@library/inputs/autocomplete/autocomplete';
import { Company } from '@sdk';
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
      [options]="companies.found()"
      [inProgress]="companies.isRunning()"
      [failure]="companies.failure()"
      nameProperty="name"
      (searchChange)="companies.search($event)"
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

  /**
   * The callback uses two fields that are initialised further down, so it must not run before
   * construction is complete. It reads the allowed companies at each search, so a changed input
   * counts from the next one.
   */
  protected readonly companies = new DataSearch(async (text) => {
    const found = await this.provider.queryCompanies(text, this.editableCompanies());
    return found.map((company) => this.markPreview(company));
  });
  private readonly provider = inject(UserProvisioningProvider);
  private readonly text = injectText();

  /**
   * Changes the name in a copy and leaves the company found as it was. The option that is chosen
   * carries the prefixed name into the control.
   */
  private markPreview(company: Company): Company {
    if (!company.isPreview) return company;
    return { ...company, name: `${this.text(CommonTK.PreviewLabel)} - ${company.name}` };
  }
}
