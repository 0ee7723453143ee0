/*
 * Frames the creation of users with breadcrumbs and a tab for each way to enter them. The
 * permission is checked first, then a failure to load the provisioning lists, and the tabs appear
 * only once those lists are there; while they load, only the header shows. The constructor starts
 * the loading, and the error message can start it again through the same function.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { Permissions } from '@app/core/permissions/permissions';
import { getUsersPath } from '@app/core/permissions/resource-paths';
import { ProvisioningLists } from '@app/core/users/provisioning-lists';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { Message } from '@library/kit/message/message';
import { Tab } from '@library/kit/tabs/tab';
import { Tabs } from '@library/kit/tabs/tabs';
import { NewUserAction } from '@library/user-provisioning/user-form-context';
import { TranslatePipe } from '@ngx-translate/core';
import { KnRequestError, PermissionAction } from '@sdk';

/** The ways to add or to invite users: by hand, or from a file. */
@Component({
  selector: 'kv-user-create',
  imports: [Breadcrumbs, Message, Tab, Tabs, TranslatePipe],
  template: `
    <header class="kn-app-bar"><kn-breadcrumbs [breadcrumbs]="breadcrumbs()" /></header>
    @if (!mayDo()) {
      <kn-message class="error" icon="errorSolid">{{ keys.ErrorAccessDenied | translate }}</kn-message>
    } @else if (failure(); as failure) {
      <kn-message class="error" icon="errorSolid" [failure]="failure" [retry]="load">{{
        failure.message
      }}</kn-message>
    } @else if (isReady()) {
      <kn-tabs scrollable responsive>
        <kn-tab path="input" [label]="keys.InputUsersLabel | translate" />
        <kn-tab path="upload-basic-csv" [label]="keys.UploadBasicCSVLabel | translate" />
        <kn-tab path="upload-advanced-csv" [label]="keys.UploadAdvancedCSVLabel | translate" />
      </kn-tabs>
    }
  `,
  styleUrl: './user-create.css',
  host: { class: 'kn-fills' },
})
export class UserCreate {
  readonly action = input.required<NewUserAction>();

  private readonly permissions = inject(Permissions);
  private readonly lists = inject(ProvisioningLists);
  private readonly errors = inject(ErrorService);
  private readonly text = injectText();

  protected readonly keys = { ...ShellTK, ...VeldraTK };
  protected readonly isReady = signal(false);
  protected readonly failure = signal<KnRequestError | undefined>(undefined);
  /**
   * Computed from the action input, so adding and inviting are judged separately. The loading of
   * the lists does not wait for this answer.
   */
  protected readonly mayDo = computed(() => this.permissions.may(this.action(), getUsersPath()));
  /**
   * The first entry leads one level up to the users; the last one has no segments, as it names the
   * current page.
   */
  protected readonly breadcrumbs = computed(() => [
    { name: this.text(VeldraTK.UsersLabel), urlSegments: ['..'] },
    {
      name: this.text(
        this.action() === PermissionAction.Invite ? SharedTermsTK.ActionInvite : SharedTermsTK.ActionCreate,
      ),
    },
  ]);

  constructor() {
    // Field initializers run before the constructor body, so load is already assigned here
    // although it stands further down. The promise can be left alone because load() catches its
    // own failures.
    void this.load();
  }

  /**
   * An arrow function in a field, because the template hands it over as retry without calling it;
   * a method would lose its this on the way.
   */
  protected readonly load = async (): Promise<void> => {
    // Clearing the failure first takes the old message away as soon as a retry starts.
    this.failure.set(undefined);
    try {
      await this.lists.init();
      this.isReady.set(true);
    } catch (error) {
      // Turns whatever was thrown into an error with a message to show. isReady stays false, so
      // the tabs remain hidden until a retry succeeds.
      this.failure.set(this.errors.createLoadError(this.text(VeldraTK.UsersLabel), error));
    }
  };
}
