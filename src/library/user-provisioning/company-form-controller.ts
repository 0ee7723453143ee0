import { Service, inject } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { Company } from '@sdk';
import { CompanyControlService } from './company-control-service';
import { CompanyControlKey } from './company-keys';
import { createRuledControl } from './ruled-control';
import { UserValidatorsService } from './user-validators-service';

export type CompanyData = Pick<Company, 'name' | 'status'>;

/** Turns a company into the controls of its form, and back. */
@Service()
export class CompanyFormController {
  private readonly access = inject(CompanyControlService);
  private readonly validators = inject(UserValidatorsService);

  getRoot(company?: Company): KnControlGroup {
    const keys = Object.values(CompanyControlKey);
    const shown = keys.filter((key) => !company || this.access.isFieldReadable(key, company));
    return new KnControlGroup(
      Object.fromEntries(shown.map((key) => [key, this.createControl(key, company)])),
    );
  }

  /** What may not be edited is in it, too; what may not be seen is not. */
  toDataModel(group: KnControlGroup): CompanyData {
    return group.getRawValue() as CompanyData;
  }

  private createControl(key: CompanyControlKey, company?: Company): KnControl {
    const required = this.access.isFieldRequired(key) ? this.validators.fieldIsRequired : null;
    const disabled = !this.access.isFieldEditable(key, company);
    return createRuledControl<unknown>({ required }, { value: company?.[key] ?? null, disabled });
  }
}
