/*
 * Registers the fallbacks for theme, markdown and feature flags in one call. In an injector the
 * last provider of a token wins, so an application replaces one by providing the same token after
 * this call.
 */
import {
  DOCUMENT,
  EnvironmentProviders,
  RendererFactory2,
  inject,
  makeEnvironmentProviders,
} from '@angular/core';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { lazyMarkdownProvider } from '@library/kit/markdown/lazy-markdown-provider';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { ThemeProvider } from '@library/kit/theme/theme-provider';
import { ThemeService } from '@library/kit/theme/theme-service';

/** The defaults of what an application may replace. */
export function provideComponentLibrary(): EnvironmentProviders {
  return makeEnvironmentProviders([
    {
      provide: ThemeProvider,
      // Angular runs this factory in an injection context, on which both inject calls depend.
      useFactory: () => new ThemeService(inject(DOCUMENT).documentElement, inject(RendererFactory2)),
    },
    { provide: MarkdownProvider, useFactory: lazyMarkdownProvider },
    // Without an application every flag is off.
    { provide: FeatureFlagProvider, useValue: { get: () => Promise.resolve({}) } },
  ]);
}
