/*
 * Asks the provider for the flags anew on each call and counts an unlisted flag as off.
 */
import { Service, inject } from '@angular/core';
import { FeatureFlagProvider } from './feature-flag-provider';

@Service()
export class FeatureFlagService {
  private readonly provider = inject(FeatureFlagProvider);

  async isEnabled(flag: string): Promise<boolean> {
    return !!(await this.provider.get())[flag];
  }
}
