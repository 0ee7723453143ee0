/*
 * Shows the fields of a company as a read-only list. A change of either input loads again: first
 * the descriptors of the wanted fields, then the display items made from them. Nothing is rendered
 * until there is a result.
 */
import { Component, inject, input, resource } from '@angular/core';
import { DataDescriptorService } from '@library/data/descriptors/data-descriptor-service';
import { DataDisplayEntityService } from '@library/display/data-display-entity-service';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { Company } from '@sdk';

/** What a company is like, to be read only. */
@Component({
  selector: 'kn-company-description',
  imports: [DataDisplayList],
  template: `@if (items.hasValue()) {
    <kn-data-display-list class="small-label" [items]="items.value()" />
  }`,
})
export class CompanyDescription {
  readonly company = input<Company>();
  /** The names of fields; all without it. */
  readonly showOnly = input<readonly string[]>();

  private readonly descriptors = inject(DataDescriptorService);
  private readonly display = inject(DataDisplayEntityService);

  protected readonly items = resource({
    // Both inputs are read here because reads inside the loader are not tracked.
    params: () => ({ company: this.company(), showOnly: this.showOnly() }),
    loader: async ({ params: { company, showOnly = Object.keys(company ?? {}) } }) => {
      // Drops repeated names and keeps the order: name, id, name becomes name, id. An empty list
      // from outside stays empty, as the default applies only to undefined.
      const identifiersWhitelist = [...new Set(showOnly)];
      const { propertyDescriptorsMap } =
        await this.descriptors.getCompanyDataDescriptor(identifiersWhitelist);
      return this.display.displayCompanyAsDescriptionItems(company, propertyDescriptorsMap, {
        identifiersWhitelist,
      });
    },
  });
}
