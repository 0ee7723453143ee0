import { Service, inject, signal } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import { StorageWrapper } from '@library/foundation/device/storage-wrapper';
import { ProjectInfo, TenantSettings, UserInfo, UserPermission, answers, isNotNull } from '@sdk';
import { toTenantName } from '../config/tenant-name';
import { StoredContext } from '../context/stored-context';
import { Environment } from '../environment';
import { Epoch } from '../epoch';
import { StoredValue } from '../stored-value';
import { LocalTokenStorage, SharedSession, tenantKey } from './local-token-storage';

/**
 * Who works for which tenant. Tenant, user and tokens stand together and end together; the tabs of a browser
 * share them.
 */
@Service()
export class Session implements SharedSession {
  private readonly storage = inject(StorageService);
  private readonly store = inject(StorageWrapper);
  private readonly context = inject(StoredContext);
  private readonly environment = inject(Environment);
  private readonly epoch = inject(Epoch);
  private readonly currentTenant = signal(toTenantName(this.storage.loadString(tenantKey)));

  readonly tenantSettings = new StoredValue<TenantSettings>(
    this.storage,
    'VeldraTenantSettings',
    answers.object,
  );
  readonly user = new StoredValue<UserInfo>(this.storage, 'KnUser', answers.record);
  readonly permissions = new StoredValue<UserPermission[]>(this.storage, 'KnUserPermissions', answers.list);
  readonly projects = new StoredValue<ProjectInfo[]>(this.storage, 'VeldraAllowedProjects', answers.list);
  /** The identity provider through which the user came. */
  readonly providerId = new StoredValue<string>(this.storage, 'AuthProvider', isNotNull);
  readonly tokens = new LocalTokenStorage(this.store, this.environment, this);

  get tenant(): string | null {
    return this.currentTenant();
  }
  set tenant(name: string | null | undefined) {
    const tenant = toTenantName(name);
    if (tenant === this.tenant) return;
    // Nothing of the former tenant, a token above all, must reach the host of the new one.
    void this.end();
    this.storage.storeString(tenantKey, tenant);
    this.currentTenant.set(tenant);
    this.tenantSettings.value = null;
  }

  /**
   * False once another tab has signed out, or in as somebody else: nothing may be sent from here then. Where nobody was
   * signed in, the session of another tab is taken over.
   */
  get isOurs(): boolean {
    const { value: user, shared } = this.user;
    // Each tenant counts its users anew.
    return this.isOfTenant && (!user || user.id === shared?.id);
  }

  /** False also once somebody has signed in elsewhere, where this build may go, while nobody was signed in here. */
  get isCurrent(): boolean {
    if (this.user.value) return this.isOurs;
    const isOpenHere = this.isOfTenant || !this.environment.korvane.tenant;
    return !(this.user.shared && isOpenHere);
  }

  private get isOfTenant(): boolean {
    return this.tenant === toTenantName(this.store.getItem(tenantKey));
  }

  takeOver(): void {
    this.forgetUser();
    this.storage.storeString(tenantKey, this.tenant);
  }

  /** What the former user has left must not pass to whom the tokens now belong to. */
  forgetUser(): void {
    this.epoch.advance();
    this.context.clear();
    this.user.value = null;
    this.permissions.value = null;
    this.projects.value = [];
    this.providerId.value = null;
  }

  /** Before the first screen: who has signed out stays out, although the browser died before its store knew of it. */
  async endIfOver(): Promise<void> {
    if (await this.tokens.hasEnded()) void this.end();
  }

  /** Nobody is signed in as soon as the call returns, also while its promise is pending. */
  end(): Promise<void> {
    this.forgetUser();
    return this.tokens.clear();
  }
}
