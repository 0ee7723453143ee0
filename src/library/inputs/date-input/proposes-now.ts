import { InjectionToken } from '@angular/core';

/** Whether an empty date takes the present time when it is pressed. A filter would then hide most of a table. */
export const PROPOSES_NOW = new InjectionToken<boolean>('PROPOSES_NOW', { factory: () => true });
