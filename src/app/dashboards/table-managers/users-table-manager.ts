/*
 * Manages the table of users: which columns appear, which actions the rows have and how new users
 * are added. Columns and actions are made while the base class is constructed; the options for
 * adding come later, once the provisioning lists have loaded, and are kept in a signal. Until
 * then, and if loading fails, no adding is offered.
 */
import { inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { PermissionAction } from '@sdk';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { createUserSegment, inviteUserSegment } from '@app/core/route-segments';
import { ProvisioningLists } from '@app/core/users/provisioning-lists';
import { UserAddOptions } from '@app/core/users/user-add-options';
import { UserPermissions } from '@app/core/users/user-permissions';
import type { AddActionConfig } from '@library/filters-tables/container/table-container-manager';
import {
  hasCustomColumnDisplay,
  toColumnDisplayDescriptor,
} from '@library/filters-tables/table/column-display';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { TableManager } from './table-manager';
import { createUserActions } from './user-actions';

export class UsersTableManager extends TableManager {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly addOptions = inject(UserAddOptions);
  private readonly label = injectText()(VeldraTK.UsersAddTitle);
  /** The list doesn't wait for them. */
  private readonly options = signal<AddActionConfig['options']>([]);

  constructor() {
    // Runs createColumns and createActions below, before the fields of this class are set.
    super();
    // Below another page there is no screen for new users.
    if (this.table.detail || this.module) return;
    inject(ProvisioningLists)
      .init()
      .then(
        () => this.options.set(this.addOptions.get()),
        (error: unknown) => console.warn('UsersTableManager.options', error),
      );
  }

  override get addActionConfig(): AddActionConfig | undefined {
    const options = this.options();
    // An empty list gives undefined rather than a choice without options.
    return options?.length ? { label: this.label, options } : undefined;
  }

  override add(option?: string): void {
    // Every option but Add leads to the invitation, a missing one included.
    const segment = option === PermissionAction.Add ? createUserSegment : inviteUserSegment;
    void this.router.navigate([segment], { relativeTo: this.route });
  }

  /** Without what the user may not read of others. */
  protected override createColumns() {
    // Injected here and not in a field, which would still be undefined when the base class calls
    // this method.
    const users = inject(UserPermissions);
    // Columns with a custom display stay in any case; the others need the permission to be listed.
    const columns = this.table.columns.filter(
      (column) =>
        hasCustomColumnDisplay(toColumnDisplayDescriptor(column)) || users.isListed(column.identifier),
    );
    return super.createColumns(columns);
  }

  protected override createActions() {
    // `reload` is created after the actions. The arrow function reads it when an action calls it,
    // by which time it exists.
    return this.table.detail ? {} : createUserActions(() => this.reload.next());
  }
}
