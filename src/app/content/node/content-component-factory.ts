import { InjectionToken, inject } from '@angular/core';
import { ContentOptions, ContentScreen, ContentTypeName } from './content-screen';
import { ShellContentComponentFactory } from './shell-content-component-factory';

/** Finds the screen for a kind of content and loads its data. What it fails with is shown in place of the screen. */
export interface ContentComponentFactory {
  create(type: ContentTypeName, options: ContentOptions): Promise<ContentScreen>;
}

export const ContentComponentFactory = new InjectionToken<ContentComponentFactory>(
  'ContentComponentFactory',
  { factory: () => inject(ShellContentComponentFactory) },
);
