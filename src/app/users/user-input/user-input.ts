import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  OnInit,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { DialogsService } from '@app/core/dialogs-service';
import { EditedData } from '@app/core/edited-data/edited-data';
import { goToFirstError } from '@app/core/first-error';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import {
  UsersAddUserFormControl,
  UsersInviteUserFormControl,
} from '@library/user-provisioning/form-controls/user-row-form-controls';
import {
  UsersAddFormControl,
  UsersInviteFormControl,
} from '@library/user-provisioning/form-controls/users-form-controls';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { UserFieldLabelService } from '@library/user-provisioning/user-field-label-service';
import { UserFormContext, UserFormContextType } from '@library/user-provisioning/user-form-context';
import { UserInfoControlKey, UserInputControlKey } from '@library/user-provisioning/user-keys';
import { isValidOnceSettled } from '@library/user-provisioning/valid-once-settled';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionAction, UsersBulkResult } from '@sdk';
import { BulkAction, BulkUsers } from '../bulk-users';
import { SharedSettings } from '../shared-settings/shared-settings';
import { UserAdd } from '../user-add/user-add';
import { UserRows, personFields } from '../user-rows/user-rows';
import { UserUploadResult } from '../user-upload-result/user-upload-result';

/** Several new users, entered by hand, with what is given to all of them. */
@Component({
  selector: 'kv-user-input',
  imports: [Checkbox, ErrorLine, Panel, SharedSettings, TranslatePipe, UserRows, UserUploadResult],
  templateUrl: './user-input.html',
  styleUrls: ['../boxes.css', '../screen.css'],
})
export class UserInput extends EditedData implements OnInit {
  readonly action = input.required<BulkAction>();

  private readonly table = inject(TableContainerManager, { optional: true });
  private readonly context = inject(UserFormContext);
  private readonly access = inject(UserControlService);
  private readonly addForm = inject(UsersAddFormControl);
  private readonly inviteForm = inject(UsersInviteFormControl);
  private readonly addRow = inject(UsersAddUserFormControl);
  private readonly inviteRow = inject(UsersInviteUserFormControl);
  private readonly bulk = inject(BulkUsers);
  private readonly dialogs = inject(DialogsService);
  private readonly modals = inject(ModalService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly page: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly request = new AbortController();

  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };
  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly group = signal<KnControlGroup | undefined>(undefined);
  protected readonly busy = signal(false);
  protected readonly result = signal<UsersBulkResult | undefined>(undefined);
  /** As they were sent. */
  protected records: NewUser[] = [];
  protected readonly isAdding = computed(() => this.action() === PermissionAction.Add);
  protected readonly users = computed(
    () => this.group()?.get(UserInputControlKey.Users) as KnControlArray | undefined,
  );
  protected readonly rows = computed(() => {
    this.users()?.revision();
    return (this.users()?.controls ?? []).map((row) => ({ user: (row as KnControlGroup).getRawValue() }));
  });
  protected readonly fields = computed(() => {
    this.users()?.revision();
    const [first] = this.users()?.controls ?? [];
    return first ? personFields.filter((field) => first.get(field)?.enabled) : [];
  });

  constructor() {
    super();
    this.destroyRef.onDestroy(() => this.request.abort());
  }

  ngOnInit(): void {
    void this.start();
  }

  protected get mustChangePassword(): KnControl | undefined {
    const control = this.group()?.get(UserInfoControlKey.ChangePasswordOnNextLogin) as KnControl | null;
    return control?.enabled ? control : undefined;
  }

  protected async addUser(): Promise<void> {
    const row = await this.openRow({ control: this.buildRow() });
    if (row) this.users()?.push(row);
  }

  /** The row changes only when the user has finished. */
  protected async editUser(index: number): Promise<void> {
    const { user } = this.rows()[index];
    const control = this.buildRow(user);
    control.setSubmitted();
    const row = await this.openRow({ control, isEdit: true });
    if (row) this.users()?.setControl(index, row);
  }

  protected async removeUser(index: number): Promise<void> {
    if (await this.dialogs.confirmDelete()) this.users()?.removeAt(index);
  }

  protected async save(): Promise<void> {
    const group = this.group();
    if (!group || this.busy()) return;
    group.setSubmitted();
    this.busy.set(true);
    try {
      if (!(await isValidOnceSettled(group))) return goToFirstError(this.page, this.injector);
      this.records = (this.isAdding() ? this.addForm : this.inviteForm).toDataModel(group);
      this.conclude(await this.bulk.send(this.action(), this.records, this.request.signal));
    } catch (error) {
      if (!this.destroyRef.destroyed) this.bulk.reportFailure(error);
    } finally {
      this.busy.set(false);
    }
  }

  /** Past the tabs, to the table. */
  protected back(isResolved = false): void {
    if (isResolved) this.edited = false;
    void this.router.navigate(['../../'], { relativeTo: this.route });
  }

  private async start(): Promise<void> {
    const { action } = this;
    this.enterContext();
    const defaults = await this.access.getUserDefaultValueByConditions();
    if (this.destroyRef.destroyed) return;
    this.enterContext();
    const group =
      action() === PermissionAction.Add
        ? this.addForm.buildRoot({ ...defaults, isActive: true })
        : this.inviteForm.buildRoot(defaults);
    group.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => (this.edited = true));
    this.group.set(group);
  }

  private conclude(result: UsersBulkResult): void {
    this.bulk.report(this.action(), result);
    if (result.successCount) this.table?.reload?.next();
    if (result.errors.length) this.result.set(result);
    else this.back(true);
  }

  private buildRow(user?: NewUser): KnControlGroup {
    this.enterContext();
    return (this.isAdding() ? this.addRow : this.inviteRow).buildRoot(user);
  }

  private openRow(data: { control: KnControlGroup; isEdit?: boolean }): Promise<KnControlGroup | undefined> {
    return this.modals.openMedium(UserAdd, { ...data, action: this.action() }, { guard: true });
  }

  /** Another screen may have built a form meanwhile. */
  private enterContext(): void {
    this.context.set(UserFormContextType.User, this.action());
  }
}
