import { InjectionToken, Type } from '@angular/core';

/** The screens of published content, each loaded when it is needed. The application binds them. */
export interface KnContentComponentSelector {
  getFormComponent(): Promise<Type<unknown>>;
}

export const KnContentComponentSelector = new InjectionToken<KnContentComponentSelector>(
  'KnContentComponentSelector',
);
