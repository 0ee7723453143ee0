import { Component, computed, inject, input, output } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import {
  LabelledUserField,
  UserFieldLabelService,
} from '@library/user-provisioning/user-field-label-service';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { TranslatePipe } from '@ngx-translate/core';

export interface UserRow {
  user: NewUser;
  /** What the platform had against it. */
  error?: string;
}

/** What tells one person from another. */
export const personFields = [
  UserInfoControlKey.Username,
  UserInfoControlKey.FirstName,
  UserInfoControlKey.LastName,
  UserInfoControlKey.Email,
  UserInfoControlKey.Phone,
] as const satisfies LabelledUserField[];

/** New users, one a row; on narrow screens one a card. */
@Component({
  selector: 'kv-user-rows',
  imports: [Icon, TranslatePipe],
  templateUrl: './user-rows.html',
  styleUrls: ['../table.css', './user-rows.css'],
})
export class UserRows {
  readonly rows = input.required<readonly UserRow[]>();
  /** The names of those fields that can be edited. */
  readonly fields = input.required<readonly string[]>();
  /** The place of the row. */
  readonly edited = output<number>();
  readonly removed = output<number>();

  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly keys = SharedTermsTK;
  protected readonly columns = computed(() => personFields.filter((field) => this.fields().includes(field)));
  protected readonly hasErrors = computed(() => this.rows().some(({ error }) => error));
  protected readonly actions = [
    { icon: 'edit', title: SharedTermsTK.ActionEdit, run: (index: number) => this.edited.emit(index) },
    { icon: 'delete', title: SharedTermsTK.ActionRemove, run: (index: number) => this.removed.emit(index) },
  ];
}
