import { InjectionToken } from '@angular/core';

/** Runs once when the application starts. */
export interface InitStep {
  run(): void;
}

/** Bound many times; the steps run in the order of their bindings. */
export const InitStep = new InjectionToken<InitStep[]>('InitStep');
