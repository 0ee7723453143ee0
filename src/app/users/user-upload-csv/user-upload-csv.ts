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
import { EditedData } from '@app/core/edited-data/edited-data';
import { goToFirstError } from '@app/core/first-error';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Checkbox } from '@library/inputs/checkbox/checkbox';
import { FileInput } from '@library/inputs/file-input/file-input';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { ToastService } from '@library/kit/toast/toast.service';
import {
  UserCsvUploadType,
  UsersAddUploadFormControl,
  UsersInviteUploadFormControl,
} from '@library/user-provisioning/form-controls/users-upload-form-controls';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { UserFieldLabelService } from '@library/user-provisioning/user-field-label-service';
import { UserFormContext, UserFormContextType } from '@library/user-provisioning/user-form-context';
import { UserInfoControlKey, UserInputControlKey } from '@library/user-provisioning/user-keys';
import { isValidOnceSettled } from '@library/user-provisioning/valid-once-settled';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { PermissionAction, UsersBulkResult, ensureKnError } from '@sdk';
import { BulkAction, BulkUsers } from '../bulk-users';
import { SharedSettings } from '../shared-settings/shared-settings';
import { UserUploadResult } from '../user-upload-result/user-upload-result';
import { UserUploadProgressModal } from './user-upload-progress-modal';

/** Whoever waits longer is asked for patience. */
const patience = 1000;

const { CanChangeUsername, ChangePasswordOnNextLogin, Company } = UserInfoControlKey;

/** New users from a file, which goes to the platform as it is, with what is given to all of them. */
@Component({
  selector: 'kv-user-upload-csv',
  imports: [Checkbox, FileInput, Icon, Message, Panel, SharedSettings, TranslatePipe, UserUploadResult],
  templateUrl: './user-upload-csv.html',
  styleUrls: ['../boxes.css', '../screen.css', './user-upload-csv.css'],
})
export class UserUploadCsv extends EditedData implements OnInit {
  readonly action = input.required<BulkAction>();
  readonly uploadType = input.required<UserCsvUploadType>();

  private readonly table = inject(TableContainerManager, { optional: true });
  private readonly context = inject(UserFormContext);
  private readonly access = inject(UserControlService);
  private readonly addForm = inject(UsersAddUploadFormControl);
  private readonly inviteForm = inject(UsersInviteUploadFormControl);
  private readonly bulk = inject(BulkUsers);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly page: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private request?: AbortController;

  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };
  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly fields = UserInfoControlKey;
  protected readonly group = signal<KnControlGroup | undefined>(undefined);
  protected readonly uploading = signal(false);
  protected readonly result = signal<UsersBulkResult | undefined>(undefined);
  protected readonly failure = signal('');
  protected readonly isAdding = computed(() => this.action() === PermissionAction.Add);
  protected readonly isBasic = computed(() => this.uploadType() === UserCsvUploadType.BASIC);
  protected readonly template = computed(
    () => `assets/csv/${this.isAdding() ? 'create' : 'invite'} ${this.uploadType()}.csv`,
  );
  protected readonly file = computed(
    () => this.group()?.get(UserInputControlKey.File) as KnControl<File[]> | undefined,
  );
  protected readonly files = computed(() => {
    this.file()?.revision();
    return this.file()?.value ?? [];
  });

  constructor() {
    super();
    this.destroyRef.onDestroy(() => this.request?.abort());
  }

  ngOnInit(): void {
    void this.start();
  }

  /** A control that can be edited. */
  protected open(key: UserInfoControlKey): KnControl | undefined {
    const control = this.group()?.get(key) as KnControl | null;
    return control?.enabled ? control : undefined;
  }

  protected get flag(): KnControl | undefined {
    return this.open(this.isAdding() ? ChangePasswordOnNextLogin : CanChangeUsername);
  }

  protected get hasCompany(): boolean {
    return !!this.open(Company);
  }

  protected removeFile(): void {
    this.file()?.setValue([]);
  }

  protected async upload(): Promise<void> {
    const group = this.group();
    if (!group || this.uploading()) return;
    group.setSubmitted();
    this.uploading.set(true);
    this.failure.set('');
    try {
      if (!(await isValidOnceSettled(group))) return goToFirstError(this.page, this.injector);
      this.conclude(await this.send(group));
    } catch (error) {
      if (!this.destroyRef.destroyed) this.fail(error);
    } finally {
      this.uploading.set(false);
    }
  }

  /** Past the tabs, to the table. */
  protected back(isResolved = false): void {
    if (isResolved) this.edited = false;
    void this.router.navigate(['../../'], { relativeTo: this.route });
  }

  private async start(): Promise<void> {
    this.enterContext();
    const defaults = await this.access.getUserDefaultValueByConditions();
    if (this.destroyRef.destroyed) return;
    this.enterContext();
    const group = this.form.buildRoot(this.uploadType(), defaults);
    group.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe(() => (this.edited = true));
    this.group.set(group);
    this.allowOneFile();
  }

  /** The next one can be chosen once this one is removed. */
  private allowOneFile(): void {
    const file = this.file();
    file?.valueChanges.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((files) => {
      if (!!files?.length === file.disabled) return;
      if (files?.length) file.disable({ emitEvent: false });
      else file.enable({ emitEvent: false });
    });
  }

  private get form() {
    return this.isAdding() ? this.addForm : this.inviteForm;
  }

  /** Closing the request for patience, as any navigation does, cancels the upload. */
  private async send(group: KnControlGroup): Promise<UsersBulkResult> {
    const request = (this.request = new AbortController());
    const upload = this.form.toDataModel(group, this.uploadType());
    const answer = this.bulk.upload(this.action(), upload, request.signal);
    const waiting = setTimeout(() => {
      const ended = this.modals.openFit(UserUploadProgressModal, answer, { guard: true });
      void ended.then((isOver) => isOver || request.abort());
    }, patience);
    return answer.finally(() => clearTimeout(waiting));
  }

  private conclude(result: UsersBulkResult): void {
    this.bulk.report(this.action(), result);
    if (result.successCount) this.table?.reload?.next();
    if (result.errors.length) this.result.set(result);
    else this.back(true);
  }

  private fail(error: unknown): void {
    this.failure.set(ensureKnError(error).message);
    if (!this.request?.signal.aborted) return this.bulk.reportFailure(error);
    this.toasts.error(this.translate.instant(CommonTK.UploadCancelledMessage) as string);
  }

  private enterContext(): void {
    this.context.set(UserFormContextType.User, this.action());
  }
}
