import { Service, inject } from '@angular/core';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { Config } from './app-config';

/** The tenant's features; what the build says about a feature wins. */
@Service()
export class TenantFeatureFlagProvider implements FeatureFlagProvider {
  private readonly config = inject(Config);

  async get(): Promise<Record<string, unknown>> {
    return { ...this.config.korvane.tenantSettings?.features, ...this.config.flags };
  }
}
