/*
 * Shows one company and lets the enabled part of it be changed and saved. On init the controller
 * builds the control group from the company input, and the keys of its disabled controls are set
 * aside to be described instead of edited. Saving goes through save(), submit() and send(), which
 * lays the form's changes over the current record, stores it, tells the table and goes back.
 * Without a company input the same path creates one.
 */
import { Component, OnInit, computed, effect, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Select } from '@library/inputs/select/select';
import { Text } from '@library/inputs/text/text';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { Panel } from '@library/kit/panel/panel';
import { ToastService } from '@library/kit/toast/toast.service';
import { CompanyFormController } from '@library/user-provisioning/company-form-controller';
import { CompanyControlKey } from '@library/user-provisioning/company-keys';
import { CompanyDescription } from '@library/user-provisioning/inputs/descriptions/company-description';
import { RequiredMark } from '@library/user-provisioning/inputs/required-mark';
import { applyChanges } from '@library/user-provisioning/record-changes';
import { getDisabledControlKeys } from '@library/user-provisioning/user-control-factory';
import { TranslatePipe } from '@ngx-translate/core';
import { CompaniesClient, Company, CompanyStatus, ensureKnError } from '@sdk';
import { findEditable } from '../find-editable';
import { ProvisioningForm } from '../provisioning-form';

/** One company: what may be seen of it, and inputs for what may be changed. */
@Component({
  selector: 'kv-company-form',
  imports: [Breadcrumbs, CompanyDescription, Panel, RequiredMark, RouterOutlet, Select, Text, TranslatePipe],
  templateUrl: './company-form.html',
  styleUrls: ['../boxes.css', '../screen.css'],
  providers: [BreadcrumbsService],
})
export class CompanyForm extends ProvisioningForm implements OnInit {
  /** Absent for a new one. */
  readonly company = input<Company>();
  readonly title = input('');

  private readonly controller = inject(CompanyFormController);
  private readonly companies = inject(CompaniesClient);
  private readonly trail = inject(BreadcrumbsService);
  private readonly errors = inject(ErrorService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  protected readonly keys = { ...ShellTK, ...CommonTK, ...SharedTermsTK };
  protected readonly fields = CompanyControlKey;
  protected readonly statuses = [
    { identifier: CompanyStatus.Active, name: this.text(CommonTK.CompanyStatusLabelActive) },
    { identifier: CompanyStatus.Inactive, name: this.text(CommonTK.CompanyStatusLabelInactive) },
    { identifier: CompanyStatus.Pending, name: this.text(CommonTK.CompanyStatusLabelPending) },
  ];
  /**
   * The table is injected as optional, so a form opened without one gets undefined here and no
   * trail.
   */
  protected readonly breadcrumbs = computed(() => (this.table ? this.trail.getBreadcrumbs() : undefined));
  protected group!: KnControlGroup;
  protected describedFields!: string[];

  constructor() {
    super();
    // With the title "Acme" and an edit pending, the trail gets "Acme *".
    effect(() => (this.trail.title = `${this.title()}${this.edited ? ' *' : ''}`));
  }

  ngOnInit(): void {
    // The group is built here and not in a field initializer, because the company input has not
    // been set from outside before init. The disabled keys are read from the group, so they come
    // second, and they are read just once.
    this.group = this.controller.getRoot(this.company());
    this.describedFields = getDisabledControlKeys(this.group);
    // Subscribing after the group is built keeps the building itself from counting as an edit. The
    // DestroyRef is passed along because ngOnInit runs outside an injection context.
    this.group.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => (this.edited = true));
  }

  /** A control that can be edited. */
  protected open(key: CompanyControlKey): KnControl | undefined {
    return findEditable(this.group, key);
  }

  protected save(): Promise<void> {
    return this.submit(this.group, () => this.send());
  }

  protected fail(error: unknown): void {
    // An error with an empty message gets the general text, since || passes over empty text as
    // well as over undefined.
    this.toasts.error(ensureKnError(error).message || this.errors.unknownErrorMessage, { about: this });
  }

  private async send(): Promise<void> {
    const company = this.company();
    // An existing company is fetched again, so that the changes are laid over the record as it is
    // now and not as it was when the form opened. A new one starts from a blank name.
    const current = company ? await this.companies.get(company.id) : { name: '' };
    // The changes are read with the company as it was opened, not with the record just fetched.
    const changes = this.controller.readChanges(this.group, company);
    const saved = await this.companies.save(applyChanges(current, changes));
    const message = company ? VeldraTK.CompanySavedMessage : VeldraTK.CompanyCreatedMessage;
    this.toasts.success(this.text(message), { about: this });
    // A row that the table already has is replaced by the stored record. A new company has no row
    // to replace, so the table reloads.
    if (company) this.table?.updateItem?.next(saved);
    else this.table?.reload?.next();
    // Comes last, as it clears the edited mark: if a request above fails, neither the table nor
    // the mark is touched and the user's input stays.
    this.back(true);
  }
}
