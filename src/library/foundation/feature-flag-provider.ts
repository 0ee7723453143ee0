import { InjectionToken } from '@angular/core';

export interface FeatureFlagProvider {
  /** A flag is on when its value is truthy. */
  get(): Promise<Record<string, unknown>>;
}

export const FeatureFlagProvider = new InjectionToken<FeatureFlagProvider>('FeatureFlagProvider');
