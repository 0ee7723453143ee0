import { Service, inject } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { StorageService } from '@library/foundation/device/storage-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ModalService } from '@library/kit/modal/modal.service';
import { AuthProvider, UserInfo, answers, isDictionary } from '@sdk';
import { differenceInCalendarDays } from 'date-fns';
import { Config } from '../config/app-config';
import { AppDeviceService } from '../device/app-device-service';
import { VeldraTK } from '../dictionaries/veldra';
import { StoredValue } from '../stored-value';
import { SsoService } from './sso-service';

/** A user who has signed in on this device and may do so again with one tap. */
export interface SavedUser {
  username: string;
  email?: string | null;
  /** ISO 8601, in UTC. */
  lastLogin: string;
  /** Absent when the user has a password. */
  providerId?: string;
  tenant: string;
  /** Where the user worked last. */
  projectId?: string;
}

/** Older releases wrote the kind of the provider in place of its identifier. */
type StoredUser = SavedUser & { authProvider?: AuthProvider };

const isStoredUser = (stored: unknown): stored is StoredUser =>
  isDictionary(stored) &&
  ['username', 'tenant', 'lastLogin'].every((name) => typeof stored[name] === 'string');

type KnownUser = Pick<UserInfo, 'username' | 'email'>;

/** Remembers the users of each tenant, where the tenant wants that. */
@Service()
export class SavedUsersService {
  private readonly config = inject(Config).korvane;
  private readonly device = inject(AppDeviceService);
  private readonly sso = inject(SsoService);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  private readonly stored = new StoredValue<StoredUser[]>(
    inject(StorageService),
    'KnSavedUsers',
    answers.list,
  );

  constructor() {
    // Nobody needs to find in the storage who has worked here long ago.
    const { validUsers } = this;
    if (validUsers.length < (this.stored.value?.length ?? 0)) this.stored.value = validUsers;
  }

  get enabled(): boolean {
    return this.config.tenantSettings?.rememberMe === true;
  }

  /** Those of the current tenant, the latest first. */
  get users(): SavedUser[] {
    return this.validUsers
      .filter((user) => this.isOfTenant(user))
      .sort((a, b) => b.lastLogin.localeCompare(a.lastLogin));
  }

  isUserSaved(username: string, providerId: string): boolean {
    return this.find(username)?.providerId === providerId;
  }

  userProject(user: KnownUser | null | undefined): string | undefined {
    return this.enabled && user ? this.find(user.username)?.projectId : undefined;
  }

  updateProject(user: KnownUser | null | undefined, projectId: string | undefined): void {
    if (!this.enabled || !user) {
      console.log('no enabled, or info');
      return;
    }
    const saved = this.find(user.username);
    if (saved) this.replace(user.username, { ...saved, projectId });
  }

  /** Follows the wish that a user with a password has ticked; others are asked. */
  async rememberUser(user: KnownUser | null, rememberMe?: boolean, providerId?: string): Promise<void> {
    if (!this.enabled || !user) return;
    const { username, email } = user;
    if (providerId) {
      if (await this.mayRemember(username, providerId)) this.add(username, email, providerId);
    } else if (rememberMe) {
      this.add(username, email);
    } else {
      this.remove(username);
    }
  }

  add(username: string, email?: string | null, providerId?: string): void {
    const { tenant } = this.config;
    if (!tenant) return;
    const projectId = this.find(username)?.projectId;
    const lastLogin = new Date().toISOString();
    this.replace(username, { username, email, lastLogin, providerId, tenant, projectId });
  }

  remove(username: string): void {
    if (this.find(username)) this.replace(username);
  }

  private async mayRemember(username: string, providerId: string): Promise<boolean> {
    const features = this.sso.getProvider(providerId)?.features;
    if (!(this.device.isNative() ? features?.rememberUserMobile : features?.rememberUserDesktop))
      return false;
    if (this.isUserSaved(username, providerId)) return true;
    const answer = await this.modals.openConfirm({
      title: this.text(VeldraTK.RemeberUserTitle),
      message: this.text(VeldraTK.RemeberUserMessage),
      confirmLabel: this.text(CommonTK.YesLabel),
      cancelLabel: this.text(CommonTK.NoLabel),
    });
    return answer === true;
  }

  private find(username: string): SavedUser | undefined {
    return this.validUsers.find((user) => this.isOfTenant(user) && user.username === username);
  }

  private replace(username: string, entry?: SavedUser): void {
    const others = this.validUsers.filter((user) => !this.isOfTenant(user) || user.username !== username);
    this.stored.value = entry ? [...others, entry] : others;
  }

  /** All tenants' users without those whom the current tenant no longer lets in this way. */
  private get validUsers(): SavedUser[] {
    const users = (this.stored.value ?? []).filter(isStoredUser);
    return users.flatMap((user) => (this.isOfTenant(user) ? (this.validate(user) ?? []) : user));
  }

  private validate(stored: StoredUser): SavedUser | undefined {
    const settings = this.config.tenantSettings;
    // Without its settings nobody can tell what the tenant allows.
    if (!settings) return stored;
    const { authProvider, ...user } = stored;
    const { rememberMeExpiryDays = 30, authProviders = [] } = settings;
    if (differenceInCalendarDays(new Date(), user.lastLogin) > rememberMeExpiryDays) return undefined;
    if (!user.providerId && !authProvider) return user;
    const provider = authProviders.find(
      ({ id, type }) => String(id) === user.providerId || type === authProvider,
    );
    return provider && { ...user, providerId: String(provider.id) };
  }

  private isOfTenant(user: SavedUser): boolean {
    return user.tenant === this.config.tenant;
  }
}
