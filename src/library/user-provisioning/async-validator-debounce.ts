import { InjectionToken } from '@angular/core';

/** How many milliseconds typing must pause before the platform is asked whether a name is taken. */
export const ProvisioningAsyncValidatorDebounce = new InjectionToken<number>(
  'ProvisioningAsyncValidatorDebounce',
  { factory: () => 500 },
);
