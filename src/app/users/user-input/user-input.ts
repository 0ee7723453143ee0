/*
 * Collects several new users in a control array, together with settings shared by all of them, and
 * sends them in one go. A row is typed into a group of its own in a dialog and enters the array
 * only when the dialog hands it back. Whether users are added or invited decides, through
 * `isAdding`, which builders make the form and its rows and which one turns them into records. The
 * array is changed in place, so what is derived from it follows its `revision`.
 */
import { Component, computed, inject } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { DialogsService } from '@app/core/dialogs-service';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControl } from '@library/controls/kn-control';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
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
import { UserFieldLabelService } from '@library/user-provisioning/user-field-label-service';
import { UserInfoControlKey, UserInputControlKey } from '@library/user-provisioning/user-keys';
import { TranslatePipe } from '@ngx-translate/core';
import { UsersBulkResult } from '@sdk';
import { findEditable } from '../find-editable';
import { NewUsersForm } from '../new-users-form';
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
  host: { class: 'kn-fills' },
})
export class UserInput extends NewUsersForm {
  private readonly addForm = inject(UsersAddFormControl);
  private readonly inviteForm = inject(UsersInviteFormControl);
  private readonly addRow = inject(UsersAddUserFormControl);
  private readonly inviteRow = inject(UsersInviteUserFormControl);
  private readonly dialogs = inject(DialogsService);
  private readonly modals = inject(ModalService);

  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };
  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  /** As they were sent. */
  protected records: NewUser[] = [];
  /**
   * Undefined as long as there is no group; those who use it then see no rows.
   */
  protected readonly users = computed(
    () => this.group()?.get(UserInputControlKey.Users) as KnControlArray | undefined,
  );
  protected readonly rows = computed(() => {
    // Read for the dependency alone. Adding, replacing or removing a row keeps the same array
    // object, so without this the computed value would stay as it was.
    this.users()?.revision();
    // The raw value also contains disabled controls, which a plain value would leave out.
    return (this.users()?.controls ?? []).map((row) => ({ user: (row as KnControlGroup).getRawValue() }));
  });
  protected readonly fields = computed(() => {
    this.users()?.revision();
    // The first row speaks for all, as rows come from the same builder. Without rows there are no
    // fields to show.
    const [first] = this.users()?.controls ?? [];
    return first ? personFields.filter((field) => first.get(field)?.enabled) : [];
  });

  protected get mustChangePassword(): KnControl | undefined {
    return findEditable(this.group(), UserInfoControlKey.ChangePasswordOnNextLogin);
  }

  protected async addUser(): Promise<void> {
    const row = await this.openRow({ control: this.buildRow() });
    // Nothing is added when the dialog was left without a finished user.
    if (row) this.users()?.push(row);
  }

  /** The row changes only when the user has finished. */
  protected async editUser(index: number): Promise<void> {
    const { user } = this.rows()[index];
    // A new group is filled with the row's values, so typing does not reach the array and
    // cancelling needs no undoing.
    const control = this.buildRow(user);
    control.setSubmitted();
    const row = await this.openRow({ control, isEdit: true });
    if (row) this.users()?.setControl(index, row);
  }

  protected async removeUser(index: number): Promise<void> {
    if (await this.dialogs.confirmDelete()) this.users()?.removeAt(index);
  }

  protected buildForm(defaults: NewUser): KnControlGroup {
    return this.isAdding() ? this.addForm.buildRoot(defaults) : this.inviteForm.buildRoot(defaults);
  }

  protected send(group: KnControlGroup): Promise<UsersBulkResult> {
    // Read from the group before sending, so the callback passes on this list and not whatever the
    // group holds by the time it runs.
    this.records = (this.isAdding() ? this.addForm : this.inviteForm).toDataModel(group);
    return this.tries.send((signal) => this.bulk.send(this.action(), this.records, signal));
  }

  /**
   * Without a user the row starts out blank, for adding; with one it is a copy to edit.
   */
  private buildRow(user?: NewUser): KnControlGroup {
    return (this.isAdding() ? this.addRow : this.inviteRow).buildRoot(user);
  }

  /** What is typed in the dialog would be lost with the screen. */
  private async openRow(data: {
    control: KnControlGroup;
    isEdit?: boolean;
  }): Promise<KnControlGroup | undefined> {
    const { control } = data;
    // Remembered so that cancelling goes back to the state before. If nothing was unsaved, typing
    // Ann sets `edited` to true and giving up sets it to false again; if earlier rows were
    // unsaved, it stays true throughout.
    const wasEdited = this.edited;
    const typing = control.events.subscribe(() => (this.edited = wasEdited || control.dirty));
    const row = await this.modals.openMedium(UserAdd, { ...data, action: this.action() });
    // From here on the row may be part of the array, and its events should no longer set the mark
    // from this call.
    typing.unsubscribe();
    if (!row && !wasEdited) this.edited = false;
    return row;
  }
}
