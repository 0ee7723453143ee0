/*
 * Gathers the settings of the build and the platform's configuration in one place. The values are
 * copied when the service is created.
 */
import { InjectionToken, Service, inject } from '@angular/core';
import { Environment, ThemeConfig } from '../environment';
import { PlatformConfig } from './platform-config';

/** What the application reads its settings from. */
@Service()
export class AppConfig {
  private readonly environment = inject(Environment);

  readonly korvane = inject(PlatformConfig);
  readonly env = this.environment.env;
  readonly version = this.environment.version;
  readonly productVersion = this.environment.productVersion;
  readonly sentryDSN = this.environment.sentryDSN;
  readonly useHashUrls = this.environment.useHashUrls;
  readonly theme = this.environment.theme;
  /**
   * Missing settings become empty objects, so readers need no check.
   */
  readonly themeConfig: ThemeConfig = this.environment.themeConfig ?? {};
  readonly flags: Record<string, unknown> = this.environment.flags ?? {};
}

export type Config = AppConfig;
/**
 * Type and token share a name; the token leads to the one AppConfig unless a provider replaces it.
 */
export const Config = new InjectionToken<AppConfig>('Config', { factory: () => inject(AppConfig) });
