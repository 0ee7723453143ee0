import {
  DOCUMENT,
  EnvironmentProviders,
  RendererFactory2,
  inject,
  makeEnvironmentProviders,
} from '@angular/core';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { DefaultLocationProvider } from '@library/foundation/location/default-location-provider';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { lazyMarkdownProvider } from '@library/foundation/markdown/lazy-markdown-provider';
import { MarkdownProvider } from '@library/foundation/markdown/markdown-provider';
import { ThemeProvider } from '@library/foundation/theme/theme-provider';
import { ThemeService } from '@library/foundation/theme/theme-service';
import { TranslateService } from '@ngx-translate/core';

/** The defaults of what an application may replace. */
export function provideComponentLibrary(): EnvironmentProviders {
  return makeEnvironmentProviders([
    {
      provide: ThemeProvider,
      useFactory: () => new ThemeService(inject(DOCUMENT).documentElement, inject(RendererFactory2)),
    },
    { provide: MarkdownProvider, useFactory: lazyMarkdownProvider },
    {
      provide: LocationProvider,
      useFactory: () => new DefaultLocationProvider(inject(TranslateService), inject(WindowWrapper)),
    },
    { provide: DataDisplayService, useExisting: KnDataDisplayService },
    // Without an application every flag is off.
    { provide: FeatureFlagProvider, useValue: { get: () => Promise.resolve({}) } },
  ]);
}
