/*
 * Carries the course shared by forms that create several users at once, while subclasses supply
 * buildForm() and send(). On init the default values are fetched and the group is built from them;
 * until then group is undefined and save() does nothing. The answer of send() goes to conclude(),
 * which reports it, reloads the table if users may have been added, and either keeps the screen
 * open with the errors or goes back.
 */
import { Directive, OnInit, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { NewUserAction, toNewUserContext } from '@library/user-provisioning/user-form-context';
import { PermissionAction, UsersBulkResult } from '@sdk';
import { BulkUsers } from './bulk-users';
import { ProvisioningForm } from './provisioning-form';
import { Tries } from './tries';

/** The base of the forms for several new users: the platform may take some of them, and the others are corrected. */
@Directive()
export abstract class NewUsersForm extends ProvisioningForm implements OnInit {
  readonly action = input.required<NewUserAction>();

  protected readonly bulk = inject(BulkUsers);
  private readonly access = inject(UserControlService);

  /** Past the tabs, to the table. */
  protected override readonly wayBack = '../../';
  protected readonly group = signal<KnControlGroup | undefined>(undefined);
  protected readonly result = signal<UsersBulkResult | undefined>(undefined);
  protected readonly isAdding = computed(() => this.action() === PermissionAction.Add);
  protected readonly tries = new Tries();

  ngOnInit(): void {
    void this.start();
  }

  protected abstract buildForm(defaults: NewUser): KnControlGroup;
  protected abstract send(group: KnControlGroup): Promise<UsersBulkResult>;

  protected async save(): Promise<void> {
    const group = this.group();
    if (group) await this.submit(group, async () => this.conclude(await this.send(group)));
  }

  protected fail(error: unknown): void {
    // A cancelled try has been reported by Tries.cancel() already, so its failure is not reported
    // a second time.
    if (!this.tries.isCancelled) this.bulk.reportFailure(error);
  }

  private async start(): Promise<void> {
    const context = toNewUserContext(this.action());
    const defaults = await this.access.getUserDefaultValueByConditions(context);
    // The screen may be left while the defaults are loading; nothing is built or subscribed for it
    // then.
    if (this.destroyRef.destroyed) return;
    const group = this.buildForm(defaults);
    group.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => (this.edited = true));
    // Set last, so whoever sees the group gets it complete and with its edits being tracked.
    this.group.set(group);
  }

  private conclude(result: UsersBulkResult): void {
    // A file can be empty.
    if (!result.successCount && !result.errors.length) return this.bulk.reportNobody();
    // After an earlier try without an answer, errors may concern users whom that try created, so
    // the plain report would mislead.
    const mayExist = this.tries.mayHaveSucceeded(result);
    if (mayExist) this.bulk.reportMaybe();
    else this.bulk.report(this.action(), result);
    if (mayExist || result.successCount) this.table?.reload?.next();
    // With 3 users taken and 2 refused, the table reloads for the 3 and the screen stays with the
    // 2 errors. With no errors it goes back as saved.
    if (result.errors.length) this.result.set(result);
    else this.back(true);
  }
}
