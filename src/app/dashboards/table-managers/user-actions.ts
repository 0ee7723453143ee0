/*
 * Creates the row actions for invited users, and says how many rows can be selected. All services
 * are injected up front, since the actions run later, outside the injection context. Both actions
 * take the same path: ask for confirmation, do the work, count the successes, tell the result in
 * one toast and reload the list. Predicates decide for each row whether an action is offered, so
 * the work itself relies on rows that passed them.
 */
import { inject } from '@angular/core';
import { Client, PermissionAction, UserInfo, UsersClient, isInvited, isStringTrimmedNotEmpty } from '@sdk';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Permissions } from '@app/core/permissions/permissions';
import { getUserPath, getUsersPath } from '@app/core/permissions/resource-paths';
import { deleteInvited } from '@app/core/users/delete-invited';
import { toInvitation } from '@app/core/users/to-invitation';
import { UserPermissions } from '@app/core/users/user-permissions';
import type { TableConfig, TableRowContext } from '@library/filters-tables/table/table-config';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import type { TableItem } from '../tables/listed-records';

const { Delete, Invite } = PermissionAction;
const mostSelected = 100;

/** For users who were invited and have not come yet: their invitation can be taken back or sent again. */
export function createUserActions(
  reload: () => void,
): Required<Pick<TableConfig<TableItem>, 'actions' | 'selectable'>> {
  const permissions = inject(Permissions);
  const users = new UsersClient(inject(Client));
  const modals = inject(ModalService);
  const toasts = inject(ToastService);
  const text = injectText();
  const mayInvite = permissions.may(Invite, getUsersPath());

  const permissionsOnUsers = inject(UserPermissions);

  /** Others may have been faster with some of them. */
  function tell(count: number, total: number, success: string, failure: string): void {
    // Of 3 users, 3 successes give the success message, 1 or 2 the warning with both numbers, and
    // 0 the failure.
    if (count === total) toasts.success(text(success));
    else if (count) toasts.warning(text(VeldraTK.UsersPartlyDoneToast, { count, total }));
    else toasts.error(text(failure));
  }

  async function withdraw(invited: UserInfo[]): Promise<void> {
    const message = text(VeldraTK.UserInviteDeleteModalMessage);
    // Dismissing the question ends here, without a toast or a reload.
    if (!(await modals.openConfirm({ message, isDestructive: true }))) return;
    let count = 0;
    // One after the other, each with its own try: an error for one user is logged and the rest are
    // still handled.
    for (const user of invited) {
      try {
        await deleteInvited(users, user);
        count++;
      } catch (error) {
        console.error('UserActions.delete', error);
      }
    }
    tell(count, invited.length, ShellTK.DeleteUserModalSuccess, ShellTK.DeleteUserModalFail);
    // Also after failures, because the rows may be out of date, for instance when somebody has
    // registered meanwhile.
    reload();
  }

  async function inviteAgain(invited: UserInfo[]): Promise<void> {
    if (!(await modals.openConfirm({ message: text(VeldraTK.UserInviteModalMessage) }))) return;
    // Users without an address are left out of the request but still count in the total. Of three
    // rows with one empty address, two successes are told as 2 of 3.
    const invitations = invited.filter(({ email }) => isStringTrimmedNotEmpty(email)).map(toInvitation);
    let count = 0;
    try {
      // An empty request isn't sent; count stays 0 and the failure is told. If the request throws,
      // count is 0 as well.
      if (invitations.length) count = (await users.bulkInvite(invitations)).successCount;
    } catch (error) {
      console.error('UserActions.invite', error);
    }
    tell(count, invited.length, CommonTK.FeedbackSuccess, CommonTK.FeedbackFail);
    reload();
  }

  // `selectable` is the number 100 when either permission is there, otherwise false.
  return {
    selectable: (mayInvite || permissions.may(Delete, getUserPath())) && mostSelected,
    actions: [
      {
        label: text(SharedTermsTK.ActionDelete),
        icon: 'delete',
        // Asks for each user, while the check for `selectable` is about users in general. A row
        // can thus be selectable and still not be offered this action.
        predicate: (row) => isInvited(userOf(row)) && permissionsOnUsers.may(Delete, userOf(row)),
        // Wrapping and flattening lets the action take a single row as well as a list of them.
        action: (rows) => withdraw([rows].flat().map(userOf)),
      },
      {
        label: text(VeldraTK.UserActionResendInvite),
        icon: 'mail',
        predicate: (row) => mayInvite && isInvited(userOf(row)),
        action: (rows) => inviteAgain([rows].flat().map(userOf)),
      },
    ],
  };
}

/**
 * The cast holds because these actions are made for tables of users only.
 */
const userOf = ({ $implicit }: TableRowContext<TableItem>) => $implicit as UserInfo;
