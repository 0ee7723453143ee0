/*
 * Opens the details of any user by id, or of the signed-in user, through one shared open(). It
 * checks the permission to read, loads the record with the screen's code and the provisioning
 * lists, and fetches identity providers where they apply. Failures reach the caller as rejected
 * promises.
 */
import { inject } from '@angular/core';
import { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Permissions } from '@app/core/permissions/permissions';
import { getMePath, getUserPath } from '@app/core/permissions/resource-paths';
import { ProvisioningLists } from '@app/core/users/provisioning-lists';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import {
  ErrorType,
  KnRequestError,
  MeClient,
  PermissionAction,
  UserAuthProviderInfo,
  UserInfo,
  UsersClient,
  getUserFullName,
} from '@sdk';

export interface UserContent {
  userInfo: UserInfo;
  userAuthProviders: UserAuthProviderInfo[];
  /** The signed-in user's own record. */
  isProfile: boolean;
}

export async function openUser({ id, signal }: ContentOptions): Promise<ContentScreen<UserContent>> {
  // Checked before anything else, so a missing id never becomes a request or a permission path.
  if (!id) throw new KnRequestError('', ErrorType.NotFound);
  const users = inject(UsersClient);
  return open(getUserPath(Number(id)), () => users.get(String(id), { signal }), false);
}

export async function openProfile(): Promise<ContentScreen<UserContent>> {
  const me = inject(MeClient);
  return open(getMePath(), () => me.get(), true);
}

async function open(
  path: string[],
  load: () => Promise<UserInfo>,
  isProfile: boolean,
): Promise<ContentScreen<UserContent>> {
  // Everything is injected before the first await, demandReading() included, since the injection
  // context ends there.
  const [users, lists] = [inject(UsersClient), inject(ProvisioningLists)];
  // Throws before load() is called, so a forbidden record is not even requested.
  demandReading(path);
  const [userInfo, { UserDetails }] = await Promise.all([load(), import('./user-details'), lists.init()]);
  const { id, isExternal, username } = userInfo;
  // Needs the loaded record, so it cannot join the requests above. Users who are not external get
  // an empty list without a request.
  const userAuthProviders = isExternal && id ? await users.getAuthProviders(id) : [];
  const title = getUserFullName(userInfo) ?? username;
  return { component: UserDetails, inputs: { userInfo, userAuthProviders, isProfile, title } };
}

function demandReading(path: string[]): void {
  const permissions = inject(Permissions);
  if (permissions.may(PermissionAction.Read, path)) return;
  const message = injectText()(VeldraTK.UserDetailsErrorUnauthorized);
  throw new KnRequestError(message, ErrorType.Forbidden);
}
