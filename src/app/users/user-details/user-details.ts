/*
 * Shows one user, or the signed-in user's own profile, with inputs for what can be edited and
 * descriptions for what cannot. On init a control group is built from the record and the locks of
 * its identity providers, controls that do not apply are removed, and permissions and descriptions
 * are worked out from the same data. Saving passes through the inherited `submit`, with
 * `confirmName` as the question before and `send` as the work, which applies the changes to a
 * freshly read record. Inviting again and deleting run through `attempt`, which holds `busy` and
 * reports failures. The group's dirty state is mirrored in `edited`, so it has to be made pristine
 * before the screen is left.
 */
import { Component, OnInit, computed, effect, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { PinService } from '@app/auth/pin-lock/pin-service';
import { PinSettings } from '@app/auth/pin-lock/pin-settings/pin-settings';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { Config } from '@app/core/config/app-config';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { Authentication } from '@app/core/session/auth-service';
import { deleteInvited } from '@app/core/users/delete-invited';
import { placeholderName } from '@app/core/users/placeholder-name';
import { toInvitation } from '@app/core/users/to-invitation';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectMessage, injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Text } from '@library/inputs/text/text';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { Message } from '@library/kit/message/message';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { ToastService } from '@library/kit/toast/toast.service';
import { MeUpdateFormControl } from '@library/user-provisioning/form-controls/me-update-form-control';
import { UserUpdateFormControl } from '@library/user-provisioning/form-controls/user-update-form-control';
import { ClaimEditor } from '@library/user-provisioning/inputs/claim-editor/claim-editor';
import { CompanyInput } from '@library/user-provisioning/inputs/company-input/company-input';
import { UserDescription } from '@library/user-provisioning/inputs/descriptions/user-description';
import { HierarchyInput } from '@library/user-provisioning/inputs/hierarchy-input/hierarchy-input';
import { PasswordChange } from '@library/user-provisioning/inputs/password-change/password-change';
import { RequiredMark } from '@library/user-provisioning/inputs/required-mark';
import { RoleInput } from '@library/user-provisioning/inputs/role-input/role-input';
import { StatusChange } from '@library/user-provisioning/inputs/status-change/status-change';
import { VirtualMfaCodeInput } from '@library/user-provisioning/inputs/virtual-mfa/virtual-mfa-code-input';
import { applyChanges } from '@library/user-provisioning/record-changes';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { UserFieldLabelService } from '@library/user-provisioning/user-field-label-service';
import { MeUpdateContext, UserUpdateContext } from '@library/user-provisioning/user-form-context';
import { UserFormProvider } from '@library/user-provisioning/user-form-provider';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { UserProvisioningCache } from '@library/user-provisioning/user-provisioning-cache';
import { TranslatePipe } from '@ngx-translate/core';
import {
  FieldWidth,
  MeClient,
  UserAuthProviderInfo,
  UserInfo,
  UsersClient,
  ensureKnError,
  getUserFullName,
  isInvited,
} from '@sdk';
import { findEditable } from '../find-editable';
import { ManagerChoice } from '../manager-choice/manager-choice';
import { ProvisioningForm } from '../provisioning-form';
import { ProviderGifts, describeProviders, readLocks } from './identity-providers';
import { hasClaimsToShow, listDescribedClaims, listDescribedFields } from './read-only-fields';

const { Email, FirstName, IsExternal, IsMfaEnabled, LastName, Password, Phone, Username } =
  UserInfoControlKey;

/** One user: what may be seen of it, and inputs for what may be changed. */
@Component({
  selector: 'kv-user-details',
  imports: [
    Breadcrumbs,
    ClaimEditor,
    CompanyInput,
    DataDisplayList,
    HierarchyInput,
    ManagerChoice,
    Message,
    Panel,
    PasswordChange,
    PinSettings,
    RequiredMark,
    RoleInput,
    StatusChange,
    Text,
    TranslatePipe,
    UserDescription,
    VirtualMfaCodeInput,
  ],
  templateUrl: './user-details.html',
  styleUrls: ['../boxes.css', '../screen.css'],
  providers: [BreadcrumbsService],
})
export class UserDetails extends ProvisioningForm implements OnInit {
  /**
   * Cannot be read before it is bound, so the form is built in `ngOnInit` and not in the
   * constructor. That happens once: a later value reaches the computed signals but not the group.
   */
  readonly userInfo = input.required<UserInfo>();
  readonly userAuthProviders = input<UserAuthProviderInfo[]>([]);
  /** The signed-in user's own record. */
  readonly isProfile = input(false);
  readonly title = input('');

  protected readonly cache = inject(UserProvisioningCache);
  private readonly permissions = inject(UserFormProvider);
  private readonly access = inject(UserControlService);
  private readonly userForm = inject(UserUpdateFormControl);
  private readonly profileForm = inject(MeUpdateFormControl);
  private readonly users = inject(UsersClient);
  private readonly me = inject(MeClient);
  private readonly auth = inject(Authentication);
  private readonly pins = inject(PinService);
  private readonly platform = inject(Config).korvane;
  private readonly trail = inject(BreadcrumbsService);
  private readonly errors = inject(ErrorService);
  private readonly modals = inject(ModalService);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();
  private readonly message = injectMessage();

  /**
   * Names found in several dictionaries are taken from the one spread last.
   */
  protected readonly keys = { ...ShellTK, ...VeldraTK, ...CommonTK, ...SharedTermsTK };
  protected readonly labels = inject(UserFieldLabelService).labelDictionary;
  protected readonly fields = UserInfoControlKey;
  protected readonly half = FieldWidth.Half;
  /**
   * The literal types are kept, so that `key` stays one of these five and not just any string.
   */
  protected readonly textFields = [
    // Often an address, and never a word to correct.
    { key: Username, inputmode: 'email' },
    { key: FirstName },
    { key: LastName },
    { key: Email, inputmode: 'email' },
    { key: Phone, inputmode: 'tel' },
  ] as const;

  protected hasPinSettings = false;
  /**
   * Undefined when there are no PIN details; `send` then leaves the timeout as it is.
   */
  protected readonly pinTimeout = signal(this.pins.getPinDetails()?.timeout);
  protected readonly isPending = computed(() => isInvited(this.userInfo()));
  /** Also when it was opened from a table of users. */
  private readonly isOwn = computed(() => this.isProfile() || this.userInfo().id === this.auth.userInfo?.id);
  /**
   * Form, roles and described claims all read these locks, so they agree on what a provider has
   * fixed.
   */
  protected readonly locks = computed(() => readLocks(this.userInfo(), this.userAuthProviders()));
  /**
   * An empty list also matters to `describe`, which then leaves out whether the user is external.
   */
  protected readonly providers = computed(() =>
    describeProviders(this.userInfo(), this.userAuthProviders()).map((gifts) => this.toItems(gifts)),
  );

  protected readonly breadcrumbs = computed(() => (this.table ? this.trail.getBreadcrumbs() : undefined));

  /**
   * Set in `ngOnInit`, as are the described fields and permissions below, so none of them can be
   * used in the constructor.
   */
  protected group!: KnControlGroup;
  /**
   * Stays undefined when there is no claim to see or to give.
   */
  protected claims?: KnControlGroup;
  protected describedFields!: string[];
  protected describedClaims: string[] = [];
  protected allowed!: ReturnType<UserDetails['readPermissions']>;

  constructor() {
    super();
    // A title of Ann reads Ann * while there are unsaved changes.
    effect(() => (this.trail.title = `${this.title()}${this.edited ? ' *' : ''}`));
  }

  ngOnInit(): void {
    const form = this.isProfile() ? this.profileForm : this.userForm;
    const [user, lockedConfig, userAuthProvidersInfo] = [
      this.userInfo(),
      this.locks(),
      this.userAuthProviders(),
    ];
    // The profile and the user form each build their own set of controls, so a control may be
    // absent here and is looked up by `open` and `find`, which give undefined then.
    this.group = form.buildRoot({ user, lockedConfig, userAuthProvidersInfo });
    // Who has not registered yet needs no reason to be inactive.
    if (this.isPending()) this.group.removeControl(UserInfoControlKey.LastActivationReason);
    // Nobody gets a new one for the own account without the old one, which only the profile asks for.
    if (this.isOwn() && !this.isProfile()) this.group.removeControl(Password);
    // Read once here; the result does not follow later changes of the record.
    this.allowed = this.readPermissions();
    // The group's events include those for dirty and pristine, so `markAsPristine` clears `edited`
    // as well as typing sets it. The subscription ends with the component.
    this.group.events
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(() => (this.edited = this.group.dirty));
    this.describe();
  }

  /** A control that can be edited. */
  protected open(key: UserInfoControlKey): KnControl | undefined {
    return findEditable(this.group, key);
  }

  /**
   * Also gives controls that are disabled, unlike `open`, and turns the null of a missing one into
   * undefined.
   */
  protected find(key: UserInfoControlKey): KnControl | undefined {
    return (this.group.get(key) as KnControl | null) ?? undefined;
  }

  /**
   * The last argument is asked before sending: if it gives false, nothing is saved and the screen
   * stays as it is.
   */
  protected save(): Promise<void> {
    return this.submit(
      this.group,
      () => this.send(),
      () => this.confirmName(),
    );
  }

  /**
   * Names the user by the stored username, since the field may hold a new one that was just
   * refused.
   */
  protected fail(error: unknown): void {
    this.toasts.error(this.errors.createSaveError(this.userInfo().username, error).message, { about: this });
  }

  /** To the stored address: a new one is sent only after it was saved. */
  protected async reInvite(): Promise<void> {
    const { email } = this.userInfo();
    // Without a stored address there is nowhere to send to, and while other work runs a second
    // request is ignored.
    if (!email || this.busy()) return;
    const title = this.text(VeldraTK.UserModalResendInviteTitle);
    const message = this.message(VeldraTK.UserModalResendInviteMessage, { email });
    if (!(await this.modals.openConfirm({ title, message }))) return;
    await this.attempt(VeldraTK.UserFeedbackResendInviteFail, async () => {
      const { errors } = await this.users.bulkInvite([toInvitation(this.userInfo())]);
      // A refused invitation is reported in the answer and does not reject by itself. Throwing
      // takes it to the failure path of `attempt`; one user was sent, so the first error is the
      // one that counts.
      if (errors.length) throw new Error(errors[0].errorMessage);
      this.toasts.success(this.text(VeldraTK.UserFeedbackResendInviteSuccess), { about: this });
    });
  }

  protected async deleteUser(): Promise<void> {
    const user = this.userInfo();
    if (this.busy()) return;
    const title = this.text(ShellTK.DeleteUserModalTitle);
    // Falls back to the username for whoever has no full name, so the question still says who is
    // meant.
    const argument = getUserFullName(user) ?? user.username;
    const message = this.message(ShellTK.DeleteUserModalMessage, { argument });
    if (!(await this.modals.openConfirm({ title, message, isDestructive: true }))) return;
    await this.attempt(ShellTK.DeleteUserModalFail, async () => {
      // If this throws, the lines below are skipped: the table is not reloaded, typed changes stay
      // marked and the screen remains open.
      await deleteInvited(this.users, user);
      this.toasts.success(this.text(ShellTK.DeleteUserModalSuccess), { about: this });
      this.table?.reload?.next();
      // Changes to a deleted user are given up here, before leaving, so that `edited` is already
      // false by then.
      this.group.markAsPristine();
      this.back();
    });
  }

  /**
   * Gathers what the signed-in user may do with this record. In the profile, inviting and deleting
   * are ruled out before the permissions are even asked, and the context passed on decides which
   * rules apply to roles, companies and claims.
   */
  private readPermissions() {
    const [user, locks, isProfile] = [this.userInfo(), this.locks(), this.isProfile()];
    const context = isProfile ? MeUpdateContext : UserUpdateContext;
    return {
      update: isProfile
        ? this.permissions.getUpdateMePermissionInfo(user).granted
        : this.permissions.canUpdate(user),
      invite: !isProfile && this.permissions.canInvite(),
      delete: !isProfile && this.permissions.canDelete(user),
      roles: this.access.getEditableRoles(context, user, locks),
      companies: this.access.getEditableCompanies(context, user),
      claims: this.access.getEditableClaimsValues(context, user),
    };
  }

  /**
   * Sorts out what is shown as text. With no enforced MFA and no provider, `except` holds both
   * `IsMfaEnabled` and `IsExternal`, and neither is described; with enforcement and one provider
   * it is empty, and both can be, if their controls are disabled.
   */
  private describe(): void {
    this.hasPinSettings = this.isProfile() && this.pins.isEnabled();
    const { group } = this;
    const isMfaEnforced = !!this.platform.tenantSettings?.isMfaEnforced;
    const except = [
      ...(isMfaEnforced ? [] : [IsMfaEnabled]),
      ...(this.providers().length ? [] : [IsExternal]),
    ];
    this.describedFields = listDescribedFields(group, except);
    if (!isMfaEnforced) group.removeControl(UserInfoControlKey.VirtualMfaCode);
    const claims = group.get(UserInfoControlKey.Claims);
    // Returning here leaves `claims` undefined and `describedClaims` empty, so a group in which
    // nothing is enabled or filled counts as none.
    if (!(claims instanceof KnControlGroup) || !hasClaimsToShow(claims)) return;
    this.claims = claims;
    this.describedClaims = listDescribedClaims(claims, this.locks());
  }

  /** Whoever was invited without a name keeps the one that stands in for it. */
  private async confirmName(): Promise<boolean> {
    const username = String(this.find(Username)?.value ?? '');
    // A pending user whose password can be edited is about to be registered by this save, and
    // would then keep the name for good unless asked now.
    const completes = this.isPending() && !!this.open(Password);
    if (!completes || !username.startsWith(placeholderName)) return true;
    const title = this.text(VeldraTK.UserDetailsModalCompleteRegistrationTitle);
    const message = this.message(VeldraTK.UserDetailsModalCompleteRegistrationMessage, { username });
    // A dialog that was closed without an answer counts as no, hence the strict comparison.
    return (await this.modals.openConfirm({ title, message })) === true;
  }

  /**
   * Sends only what differs from the record as it was opened, laid over the record as it is now.
   * Say it was opened with one role and phone 1, another person has since removed the role, and
   * phone 2 is typed: the changes hold just the phone, so the role stays removed. If a request
   * fails, none of the steps after it run, and the changes remain marked as unsaved.
   */
  private async send(): Promise<void> {
    const user = this.userInfo();
    let saved: UserInfo;
    if (this.isProfile()) {
      // It stays on this device, whatever the platform says of the rest.
      const timeout = this.pinTimeout();
      if (timeout !== undefined) this.pins.changeTimeout(timeout);
      const changes = this.profileForm.readChanges(this.group, user);
      saved = await this.me.update(applyChanges(await this.me.get(), changes));
    } else {
      const changes = this.userForm.readChanges(this.group, user);
      saved = await this.users.save(applyChanges(await this.users.get(user.id), changes));
      // The table gets the saved record itself, so its row can change without loading the list
      // again.
      this.table?.updateItem?.next(saved);
    }
    // The profile's answer is the own record in full and can replace the one in the session. The
    // refresh in the other case is not awaited, so its failure is logged and does not turn a
    // finished save into an error.
    if (this.isProfile()) this.auth.userInfo = saved;
    // Of others one may see less: this answer would not do.
    else if (this.isOwn()) void this.auth.refreshUser().catch((error) => console.warn('UserDetails', error));
    // Has to come before `back`, as the pristine event is what sets `edited` to false.
    this.group.markAsPristine();
    this.toasts.success(this.text(SharedTermsTK.ActionSaveFeedbackSuccess), { about: this });
    this.back();
  }

  /**
   * Runs work outside the form's own save. The user sees the fixed failure text, while the message
   * of the error goes to the console alone. Errors end here, so callers need not catch them.
   */
  private async attempt(failure: string, work: () => Promise<void>): Promise<void> {
    this.busy.set(true);
    try {
      await work();
    } catch (error) {
      // Its data can hold the record.
      console.warn(`UserDetails: ${this.text(failure)}`, ensureKnError(error).message);
      this.toasts.error(this.text(failure), { about: this });
    } finally {
      // Also reached after a failure; otherwise `reInvite` and `deleteUser` would return early
      // from then on.
      this.busy.set(false);
    }
  }

  private toItems({ type, tenant, roles, claims, units }: ProviderGifts): DataDisplayListItem[] {
    // A role missing from the cache is shown by its raw name: with a known as Admin and b unknown,
    // the text is Admin, b.
    const names = roles.map((role) => this.cache.rolesByName.get(role)?.display ?? role);
    const items: DataDisplayListItem[] = [
      { term: this.text(VeldraTK.UserAuthProviderTypeLabel), data: type },
      { term: this.text(VeldraTK.UserAuthProviderTenantLabel), data: tenant },
      { term: this.text(CommonTK.RolesLabel), data: names.join(', ') },
      { term: this.text(CommonTK.ClaimsLabel), data: claims },
      { term: this.text(VeldraTK.UserAuthProviderUnitsLabel), data: units },
    ];
    // An empty array is truthy, so lists are judged by their length. Empty entries vanish together
    // with their label.
    return items.filter(({ data }) => (Array.isArray(data) ? data.length : data));
  }
}
