import { Service, inject, signal } from '@angular/core';
import {
  Client,
  ErrorType,
  Interceptor,
  KnError,
  KnRequestError,
  TenantClient,
  TenantSettings,
  ensureKnError,
  ensureKnRequestError,
} from '@sdk';
import { Config } from '../config/app-config';
import { toTenantName } from '../config/tenant-name';
import { DeviceClock } from '../device/device-clock';
import { Epoch } from '../epoch';
import { ErrorService } from '../errors/error-service';
import { PlatformClients } from '../platform-clients';
import { TranslationsService } from '../translations/translations-service';

const minute = 60_000;

interface Fetch {
  tenant: string;
  expiresAt: number;
  settings: Promise<TenantSettings>;
}

/** Keeps the settings of the tenant fresh, and changes the tenant. */
@Service()
export class TenantSettingsService {
  private readonly config = inject(Config);
  private readonly platform = this.config.korvane;
  private readonly errors = inject(ErrorService);
  private readonly epoch = inject(Epoch);
  private readonly clients = inject(PlatformClients);
  private readonly clock = inject(DeviceClock);
  private readonly translations = inject(TranslationsService);
  private readonly cachePeriod = ['localhost', 'dev'].includes(this.config.env) ? 2 * minute : 10 * minute;
  private readonly latestFailure = signal<KnError | null>(null);
  private latest?: Fetch;

  /** Why there are no settings for the tenant in effect; nothing as soon as there are. */
  get failure(): KnError | null {
    return this.platform.tenantSettings ? null : this.latestFailure();
  }

  /** Whoever calls `sync` or `setTenant` next has less to wait for, and learns of a failure. */
  askAhead(): void {
    const { tenant } = this.platform;
    if (tenant) void this.fetch(tenant).catch(() => undefined);
  }

  /** Fails only while no settings are stored: old ones serve until the platform answers again. */
  async sync(): Promise<void> {
    const { tenant } = this.platform;
    if (!tenant) throw this.createError();
    try {
      const settings = await this.fetch(tenant);
      if (this.platform.tenant === tenant) await this.take(settings);
    } catch (failure) {
      // The answer for a tenant that the user has left says nothing about the new one.
      if (this.platform.tenant !== tenant) return this.sync();
      if (!this.platform.tenantSettings) {
        const error = this.forget(failure);
        this.latestFailure.set(error);
        throw error;
      }
      console.warn('TenantSettingsService failed to update settings');
    }
  }

  /** Nothing changes until the platform has answered for the new tenant. */
  async setTenant(name: string): Promise<void> {
    const tenant = this.check(name);
    if (tenant === this.platform.tenant) return this.sync();
    const isCurrent = this.epoch.begin();
    const settings = await this.fetch(tenant).catch((failure) => {
      throw this.forget(failure);
    });
    if (!isCurrent()) return;
    this.platform.tenant = tenant;
    await this.take(settings);
  }

  /** The first ones say whether the user may have another language than the default. */
  private async take(settings: TenantSettings): Promise<void> {
    const isFirst = !this.platform.tenantSettings;
    this.platform.tenantSettings = settings;
    if (!isFirst) return;
    await this.translations.choose().catch((error) => console.warn('TenantSettingsService.take', error));
  }

  /** For questions to a tenant that need not be in effect; in nobody's name. */
  connectTo(name: string, interceptor?: Interceptor): Client {
    return this.clients.create(this.platform.connectionTo(this.check(name)), undefined, interceptor);
  }

  /** The build's own tenant is the only one there. */
  private check(name: string): string {
    const tenant = this.platform.isTenantFixed ? this.platform.tenant : toTenantName(name);
    if (!tenant) throw this.createError();
    return tenant;
  }

  private fetch(tenant: string): Promise<TenantSettings> {
    const { latest } = this;
    if (latest?.tenant === tenant && Date.now() < latest.expiresAt) return latest.settings;
    const settings = this.ask(tenant);
    this.latest = { tenant, expiresAt: Date.now() + this.cachePeriod, settings };
    return settings;
  }

  private async ask(tenant: string): Promise<TenantSettings> {
    const ask = () => new TenantClient(this.connectTo(tenant)).getSettings();
    try {
      return await ask();
    } catch (failure) {
      // No user is asked for here: the platform does not take the signature's time for the present.
      if (isUnauthorized(failure) && (await this.clock.correct())) return ask();
      throw failure;
    }
  }

  /** The next call asks the platform again. */
  private forget(failure: unknown): KnError {
    this.latest = undefined;
    return this.createError(failure);
  }

  private createError(failure?: unknown): KnError {
    const delay = failure ? this.errors.explainDelay(failure) : undefined;
    if (delay) {
      const { type, data, code } = ensureKnRequestError(failure);
      return new KnRequestError(delay, type, data, code);
    }
    return this.errors.createError(
      isUnauthorized(failure)
        ? this.errors.unauthorizedRequestErrorMessage
        : this.errors.invalidClientErrorMessage,
    );
  }
}

const isUnauthorized = (failure: unknown) => ensureKnError(failure).type === ErrorType.Unauthorized;
