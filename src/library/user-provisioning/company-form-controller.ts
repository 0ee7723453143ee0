/*
 * Builds a form group from a company and later compares the group with that same company.
 * Permissions decide at building which fields get a control and which of these are disabled, so
 * reading needs no permission check of its own.
 */
import { Service, inject } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { Company } from '@sdk';
import { CompanyControlService } from './company-control-service';
import { CompanyControlKey } from './company-keys';
import { RecordChanges, isChanged, nullIfEmpty } from './record-changes';
import { createRuledControl } from './ruled-control';
import { UserValidatorsService } from './user-validators-service';

/** Turns a company into the controls of its form, and reads out what was changed. */
@Service()
export class CompanyFormController {
  private readonly access = inject(CompanyControlService);
  private readonly validators = inject(UserValidatorsService);

  getRoot(company?: Company): KnControlGroup {
    // A field that may not be read gets no control at all, so readChanges can't report it.
    const shown = Object.values(CompanyControlKey).filter((key) => this.access.isFieldReadable(key, company));
    return new KnControlGroup(
      Object.fromEntries(shown.map((key) => [key, this.createControl(key, company)])),
    );
  }

  /** `company` is the record that the group was built from. */
  readChanges(group: KnControlGroup, company?: Company): RecordChanges {
    // Comparing with another record than the one the controls were filled from could report fields
    // that nobody touched.
    const changed = Object.entries(group.controls).filter(([key, control]) =>
      isChanged(control, company?.[key as CompanyControlKey]),
    );
    return Object.fromEntries(changed.map(([key, { value }]) => [key, nullIfEmpty(value)]));
  }

  /**
   * A new company, or a field without a value, starts with null.
   */
  private createControl(key: CompanyControlKey, company?: Company): KnControl {
    const required = this.access.isFieldRequired(key, company) ? this.validators.fieldIsRequired : null;
    const disabled = !this.access.isFieldEditable(key, company);
    return createRuledControl<unknown>({ required }, { value: company?.[key] ?? null, disabled });
  }
}
