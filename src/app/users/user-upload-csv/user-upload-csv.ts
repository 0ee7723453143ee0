/*
 * Takes one CSV file and the settings shared by its users, and sends both to the platform. The
 * action and the upload type choose the form that buildForm creates and the template offered for
 * download. On sending, the file is read once more, the request runs through the tries inherited
 * from NewUsersForm, and a slow one brings up a modal whose early closing cancels it. A file that
 * can no longer be read is removed from the form, and the error thrown for it reaches the screen
 * by way of failure.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { DeviceService } from '@library/foundation/device/device-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { FileInput } from '@library/inputs/file-input/file-input';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import {
  UserCsvUploadType,
  UsersAddUploadFormControl,
  UsersInviteUploadFormControl,
} from '@library/user-provisioning/form-controls/users-upload-form-controls';
import { UserFieldLabelService } from '@library/user-provisioning/user-field-label-service';
import { UserInfoControlKey, UserInputControlKey } from '@library/user-provisioning/user-keys';
import { TranslatePipe } from '@ngx-translate/core';
import { UsersBulkResult, KnError, ensureKnError } from '@sdk';
import { findEditable } from '../find-editable';
import { NewUsersForm } from '../new-users-form';
import { SharedSettings } from '../shared-settings/shared-settings';
import { UserUploadResult } from '../user-upload-result/user-upload-result';
import { UserUploadProgressModal } from './user-upload-progress-modal';

/** Whoever waits longer is asked for patience. */
const patience = 1000;

/**
 * What it holds now. Most browsers don't read one that was corrected since it was chosen; Firefox does, but would send
 * only as much as it held before.
 */
async function readAnew(file: File): Promise<File | undefined> {
  // A failed reading becomes undefined, which send takes as a file that has to be chosen again. An
  // empty file still gives a buffer, so it passes as a file.
  const content = await file.arrayBuffer().catch(() => undefined);
  return content && new File([content], file.name, { type: file.type });
}

const { CanChangeUsername, ChangePasswordOnNextLogin, Company } = UserInfoControlKey;

/** New users from a file, which goes to the platform as it is, with what is given to all of them. */
@Component({
  selector: 'kv-user-upload-csv',
  imports: [Checkbox, FileInput, Icon, Message, Panel, SharedSettings, TranslatePipe, UserUploadResult],
  templateUrl: './user-upload-csv.html',
  styleUrls: ['../boxes.css', '../screen.css', './user-upload-csv.css'],
  host: { class: 'kn-fills' },
})
export class UserUploadCsv extends NewUsersForm {
  readonly uploadType = input.required<UserCsvUploadType>();

  private readonly addForm = inject(UsersAddUploadFormControl);
  private readonly inviteForm = inject(UsersInviteUploadFormControl);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();

  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };
  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly fields = UserInfoControlKey;
  /** The native application can save no file. */
  protected readonly isInBrowser = !inject(DeviceService).isNative();
  protected readonly failure = signal('');
  protected readonly isBasic = computed(() => this.uploadType() === UserCsvUploadType.BASIC);
  /**
   * The path is put together from the action and the value of the type, so a new type needs both a
   * create and an invite file among the assets.
   */
  protected readonly template = computed(
    () => `assets/csv/${this.isAdding() ? 'create' : 'invite'} ${this.uploadType()}.csv`,
  );
  protected readonly file = computed(
    () => this.group()?.get(UserInputControlKey.File) as KnControl<File[]> | undefined,
  );
  /**
   * The value of a control is no signal. Reading the revision makes this run again when the
   * control changes; without it the list would keep its first files.
   */
  protected readonly files = computed(() => {
    this.file()?.revision();
    return this.file()?.value ?? [];
  });

  /** A control that can be edited. */
  protected open(key: UserInfoControlKey): KnControl | undefined {
    return findEditable(this.group(), key);
  }

  /**
   * One flag with two meanings: when adding, that the password has to be changed at the next
   * login; when inviting, that the username may be changed. It is undefined where the user can't
   * edit it.
   */
  protected get flag(): KnControl | undefined {
    return this.open(this.isAdding() ? ChangePasswordOnNextLogin : CanChangeUsername);
  }

  protected get hasCompany(): boolean {
    return !!this.open(Company);
  }

  /**
   * The empty value also reaches the listener of allowOneFile, which enables the input again.
   */
  protected removeFile(): void {
    this.file()?.setValue([]);
  }

  protected buildForm(defaults: NewUser): KnControlGroup {
    const group = this.form.buildRoot(this.uploadType(), defaults);
    this.allowOneFile(group.get(UserInputControlKey.File) as KnControl<File[]> | null);
    return group;
  }

  /** Closing the request for patience, as any navigation does, cancels the upload. */
  protected async send(group: KnControlGroup): Promise<UsersBulkResult> {
    // Cleared first, so that the reason of an earlier try does not stand beside a new one.
    this.failure.set('');
    const upload = this.form.toDataModel(group, this.uploadType());
    const file = await readAnew(upload.file);
    if (!file) {
      // The same file would fail at the next try too, so it has to go before the error is thrown.
      this.removeFile();
      throw new KnError(this.text(VeldraTK.UsersFileChangedMessage));
    }
    // The copy just read replaces the file from the form. The signal lets a cancelled try abort
    // its request.
    const answer = this.tries.send((signal) => this.bulk.upload(this.action(), { ...upload, file }, signal));
    // An answer after 400 ms shows no modal; one after 3000 ms shows it for the last 2000.
    const waiting = setTimeout(() => {
      const ended = this.modals.openFit(UserUploadProgressModal, answer, { wait: true });
      // The modal closes with true once the answer is there. Closed by something else it gives no
      // true, and the request is cancelled.
      void ended.then((isOver) => isOver || this.tries.cancel());
    }, patience);
    // Stops the timer after success and failure alike; otherwise a quick answer would still be
    // followed by the modal.
    return answer.finally(() => clearTimeout(waiting));
  }

  protected override fail(error: unknown): void {
    this.failure.set(ensureKnError(error).message);
    super.fail(error);
  }

  /** The next one can be chosen once this one is removed. */
  private allowOneFile(file: KnControl<File[]> | null): void {
    file?.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((files) => {
      // Nothing to do where the input already fits: disabled with a file, enabled without one.
      if (!!files?.length === file.disabled) return;
      // Without emitEvent set to false, disabling would emit a value change and call this listener
      // again from within itself.
      if (files?.length) file.disable({ emitEvent: false });
      else file.enable({ emitEvent: false });
    });
  }

  /**
   * buildRoot and toDataModel have to come from the same form control, so both calls go through
   * here.
   */
  private get form() {
    return this.isAdding() ? this.addForm : this.inviteForm;
  }
}
