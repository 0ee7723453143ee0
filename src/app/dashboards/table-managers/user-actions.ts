import { inject } from '@angular/core';
import {
  Client,
  PermissionAction,
  UserInfo,
  UserStatus,
  UsersClient,
  getUserStatus,
  isStringTrimmedNotEmpty,
  mapUserToUserContext,
} from '@sdk';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Permissions } from '@app/core/permissions/permissions';
import { getUserPath, getUsersPath } from '@app/core/permissions/resource-paths';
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

  const isPending = (user: UserInfo) => getUserStatus(user) === UserStatus.Pending;
  const mayDelete = (user: UserInfo) =>
    permissions.may(Delete, getUserPath(user.id), mapUserToUserContext(user));

  async function withdraw(invited: UserInfo[]): Promise<void> {
    const message = text(VeldraTK.UserInviteDeleteModalMessage);
    if (!(await modals.openConfirm({ message, isDestructive: true }))) return;
    try {
      for (const { id } of invited) await users.delete(String(id));
      toasts.success(text(ShellTK.DeleteUserModalSuccess));
    } catch (error) {
      console.error('UserActions.delete', error);
      toasts.error(text(ShellTK.DeleteUserModalFail));
    }
    // Some may be gone also when others were refused.
    reload();
  }

  async function inviteAgain(invited: UserInfo[]): Promise<void> {
    if (!(await modals.openConfirm({ message: text(VeldraTK.UserInviteModalMessage) }))) return;
    const invitations = invited
      .filter(({ email }) => isStringTrimmedNotEmpty(email))
      .map(({ email, username, company }) => ({ email, username, company, canChangeUsername: false }));
    try {
      const { successCount, errors } = invitations.length
        ? await users.bulkInvite(invitations)
        : { successCount: 0, errors: [] };
      if (successCount) reload();
      if (successCount && !errors.length) toasts.success(text(CommonTK.FeedbackSuccess));
      else toasts.error(text(CommonTK.FeedbackFail));
    } catch (error) {
      console.error('UserActions.invite', error);
      toasts.error(text(CommonTK.FeedbackFail));
    }
  }

  return {
    selectable: (mayInvite || permissions.may(Delete, getUserPath())) && mostSelected,
    actions: [
      {
        label: text(SharedTermsTK.ActionDelete),
        icon: 'delete',
        predicate: (row) => !!userOf(row).id && isPending(userOf(row)) && mayDelete(userOf(row)),
        action: (rows) => withdraw([rows].flat().map(userOf)),
      },
      {
        label: text(VeldraTK.UserActionResendInvite),
        icon: 'mail',
        predicate: (row) => mayInvite && isPending(userOf(row)),
        action: (rows) => inviteAgain([rows].flat().map(userOf)),
      },
    ],
  };
}

const userOf = ({ $implicit }: TableRowContext<TableItem>) => $implicit as UserInfo;
