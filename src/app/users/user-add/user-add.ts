/*
 * Edits one new user in a modal, on the control group passed in as data. Fields are offered only
 * where open() finds an enabled control, and the shared settings work on the same group. addUser()
 * marks the group as submitted, waits for its validation to settle, and then either closes the
 * modal with that group or leads to the first error.
 */
import { Component, ElementRef, Injector, inject, signal } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { goToFirstError } from '@app/core/first-error';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { PasswordAdvanced } from '@library/inputs/password-advanced/password-advanced';
import { PasswordIndicator } from '@library/inputs/password-indicator/password-indicator';
import { Text } from '@library/inputs/text/text';
import { Help } from '@library/kit/help/help';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { EditorModal } from '@library/kit/modal/editor-modal';
import { RequiredMark } from '@library/user-provisioning/inputs/required-mark';
import { UserFieldLabelService } from '@library/user-provisioning/user-field-label-service';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { isValidOnceSettled } from '@library/user-provisioning/valid-once-settled';
import { NewUserAction } from '@library/user-provisioning/user-form-context';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionAction } from '@sdk';
import { findEditable } from '../find-editable';
import { SharedSettings } from '../shared-settings/shared-settings';

const { CanChangeUsername, Email, FirstName, LastName, Password, Phone, Username } = UserInfoControlKey;

export interface UserAddData {
  /** Changed in place. */
  control: KnControlGroup;
  /**
   * Decides between the wording for adding and for inviting, and is read once when the modal is
   * created.
   */
  action: NewUserAction;
  isEdit?: boolean;
  /** What is to be said beside fields, by their names. */
  notes?: Record<string, string>;
}

/** One of several new users; closes with its controls once they are right. */
@Component({
  selector: 'kv-user-add',
  imports: [
    Checkbox,
    Help,
    Icon,
    Message,
    PasswordAdvanced,
    PasswordIndicator,
    RequiredMark,
    SharedSettings,
    Text,
    TranslatePipe,
  ],
  templateUrl: './user-add.html',
  styleUrl: './user-add.css',
  host: { class: 'kn-form-card' },
})
export class UserAdd extends EditorModal<UserAddData, KnControlGroup> {
  /**
   * Kept with the injector for addUser(), which needs both after an await, where inject() can no
   * longer be called.
   */
  private readonly page: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };
  protected readonly fields = UserInfoControlKey;
  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly isInvitation = this.data.action === PermissionAction.Invite;
  protected readonly busy = signal(false);
  /**
   * The order of the text inputs. As const keeps each key and inputmode a literal type, so the
   * template can pass them on without widening to string.
   */
  protected readonly textFields = [
    { key: FirstName },
    { key: LastName },
    { key: Email, inputmode: 'email' },
    { key: Phone, inputmode: 'tel' },
    // Often an address, and never a word to correct.
    { key: Username, inputmode: 'email' },
  ] as const;

  /** A control that can be edited. */
  protected open(key: UserInfoControlKey): KnControl | undefined {
    return findEditable(this.data.control, key);
  }

  /**
   * Undefined when the control is absent or disabled, so its truth alone tells whether the choice
   * can be offered. The same holds for password.
   */
  protected get canChoose(): KnControl | undefined {
    return this.open(CanChangeUsername);
  }

  protected get password(): KnControl | undefined {
    return this.open(Password);
  }

  protected get isChanged(): boolean {
    // The group comes from the opener, so one that was already dirty counts as changed from the
    // start.
    return this.data.control.dirty;
  }

  /** Without changes only the buttons close it. */
  override guard(): boolean {
    // An untouched group answers true at once; super.guard() is asked only when the group is
    // dirty.
    return !this.isChanged || super.guard();
  }

  protected async addUser(): Promise<void> {
    // Validation can take a while, and a second click in that time would run it again and might
    // close the modal twice.
    if (this.busy()) return;
    const { control } = this.data;
    // Marked before the validity is known, so the mark stays on the group when it turns out to be
    // wrong.
    control.setSubmitted();
    this.busy.set(true);
    // The answer is awaited because a validity read right away could still be pending. Busy is
    // lifted before the outcome is handled, so a corrected form can be sent again.
    const isValid = await isValidOnceSettled(control);
    this.busy.set(false);
    // Closes with the very group that was passed in, not a copy. Since edits are made in place,
    // the opener's group has them even if the modal closes otherwise.
    if (isValid) this.runtime.close(control);
    else goToFirstError(this.page, this.injector);
  }
}
