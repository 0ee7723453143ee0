import {
  Component,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { LatestTask } from '@library/foundation/latest-task';
import { ModalService } from '@library/kit/modal/modal.service';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { UsersAddEditFormControl } from '@library/user-provisioning/form-controls/users-add-edit-form-control';
import { NewUserAction } from '@library/user-provisioning/user-form-context';
import { TranslatePipe } from '@ngx-translate/core';
import { UsersBulkError, UsersBulkResult } from '@sdk';
import { BulkUsers } from '../bulk-users';
import { Tries } from '../tries';
import { UserAdd } from '../user-add/user-add';
import { UserRows, personFields } from '../user-rows/user-rows';
import { CorrectablePart } from './correctable-part';

/** More than that nobody corrects by hand. */
const maxUsersToManuallyEdit = 50;

/** What a list of new users was sent with, and what the platform said. */
interface Upload {
  result: UsersBulkResult;
  /** Absent when they came from a file. */
  users?: NewUser[];
}

/** Tells how many of the new users the platform took, and lets the others be corrected and sent again. */
@Component({
  selector: 'kv-user-upload-result',
  imports: [DataDisplayList, TranslatePipe, UserRows],
  templateUrl: './user-upload-result.html',
  styleUrls: ['../boxes.css', '../screen.css', '../table.css', './user-upload-result.css'],
  host: { class: 'kn-fills' },
})
export class UserUploadResult {
  readonly action = input.required<NewUserAction>();
  readonly uploadResult = input.required<UsersBulkResult>();
  /** As they were sent. */
  readonly users = input<NewUser[]>();
  readonly csvUpload = input(false, { transform: booleanAttribute });
  /** Nothing is left to be corrected. */
  readonly resolved = output<void>();
  readonly cancelled = output<void>();

  private readonly table = inject(TableContainerManager, { optional: true });
  private readonly form = inject(UsersAddEditFormControl);
  private readonly bulk = inject(BulkUsers);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  private readonly correctable = inject(CorrectablePart);
  private readonly opening = new LatestTask();
  private readonly tries = new Tries();

  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };
  protected readonly busy = signal(false);
  private readonly upload = linkedSignal<Upload>(() => ({
    result: this.uploadResult(),
    users: this.users(),
  }));
  /** As they were entered, whatever the order of the answer. */
  private readonly refused = computed(() =>
    this.upload().result.errors.toSorted((a, b) => a.index - b.index),
  );
  private readonly isFile = computed(() => this.csvUpload() && !this.upload().users);

  /** Each has its own error: what has no record cannot be corrected, and stands in a list of its own. */
  protected readonly rows = linkedSignal(() => this.listCorrectable());
  protected readonly others = computed(() => this.listOthers());
  protected readonly fields = computed(() => {
    const group = this.buildRow({});
    return personFields.filter((field) => group.get(field)?.enabled);
  });
  protected readonly status = computed(() => {
    const { successCount, errors } = this.upload().result;
    return [
      { term: this.text(VeldraTK.UsersUploadResultSuccessLabel), data: successCount },
      { term: this.text(VeldraTK.UsersUploadResultFailLabel), data: errors.length },
    ];
  });
  protected readonly numberLabel = computed(() =>
    this.isFile() ? VeldraTK.UsersUploadResultLineNumberLabel : VeldraTK.UsersUploadResultUserNumberLabel,
  );

  protected async editUser(index: number): Promise<void> {
    const row = this.rows()[index];
    const action = this.action();
    // Nothing comes where another entry was opened meanwhile, or the user has left.
    const part = await this.opening.run(() => this.correctable.read(action, row.user)).catch(() => undefined);
    if (!part) return;
    const toRecord = (control: KnControlGroup) => this.form.toDataModel(action, control, part);
    const control = this.buildRow(part);
    control.setSubmitted();
    const notes = this.correctable.describeRest(action, row.user, toRecord(control));
    const corrected = await this.modals.openMedium(UserAdd, { control, action, isEdit: true, notes });
    if (!corrected) return;
    const user = toRecord(corrected);
    // What the platform said was about the former entry.
    this.rows.update((rows) => rows.map((other) => (other === row ? { user, error: '' } : other)));
  }

  protected removeUser(index: number): void {
    this.rows.update((rows) => rows.toSpliced(index, 1));
  }

  protected async save(): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    const users = this.rows().map(({ user }) => user);
    try {
      const result = await this.tries.send((signal) => this.bulk.send(this.action(), users, signal));
      const mayExist = this.tries.mayHaveSucceeded(result);
      if (mayExist) this.bulk.reportMaybe();
      if (mayExist || result.successCount) this.table?.reload?.next();
      if (result.errors.length) this.upload.set({ result, users });
      else this.resolved.emit();
    } catch (error) {
      if (!this.tries.isCancelled) this.bulk.reportFailure(error);
    } finally {
      this.busy.set(false);
    }
  }

  private listCorrectable() {
    const errors = this.refused();
    if (errors.length > maxUsersToManuallyEdit) return [];
    return errors.flatMap((error) => {
      const user = this.recordOf(error);
      return user ? [{ user, error: error.errorMessage }] : [];
    });
  }

  /** By the place in what was sent; the first line of a file names its columns. */
  private listOthers() {
    const errors = this.refused();
    const isListed = (error: UsersBulkError) =>
      errors.length > maxUsersToManuallyEdit || !this.recordOf(error);
    const first = this.isFile() ? 2 : 1;
    return errors
      .filter(isListed)
      .map(({ index, errorMessage }) => ({ number: index + first, message: errorMessage }));
  }

  private recordOf({ index, user, invitation }: UsersBulkError): NewUser | undefined {
    return this.upload().users?.[index] ?? user ?? invitation;
  }

  private buildRow(user: NewUser) {
    return this.form.buildRoot(this.action(), user);
  }
}
