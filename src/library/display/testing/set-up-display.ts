/*
 * Prepares the test bed for specs that need display texts: it binds the service, then loads a
 * small English dictionary.
 */
import { EnvironmentProviders, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { KnDataDisplayService } from '../kn-data-display-service';

/** The display service as the application binds it, in English. */
export function setUpDisplay(...providers: (Provider | EnvironmentProviders)[]): void {
  // With useExisting both tokens lead to one instance. The caller's providers come last, so they
  // win over the ones above.
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService({ lang: 'en' }),
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      providers,
    ],
  });
  // This inject creates the test module, after which it can't be configured further; a spec has to
  // pass its own providers as arguments.
  TestBed.inject(TranslateService).setTranslation('en', {
    [CommonTK.YesLabel]: 'Yes',
    [CommonTK.NoLabel]: 'No',
    [CommonTK.GeoLocationLatitudeShortLabel]: 'Lat',
    [CommonTK.GeoLocationLongitudeShortLabel]: 'Lng',
    [CommonTK.LabelCountOfItems]: '{{count}} item(s)',
    [CommonTK.LabelNothingSelected]: 'Nothing Selected',
    [CommonTK.ContentTypePageLabel]: 'Page',
    [CommonTK.ContentTypeUrlLabel]: 'URL',
    [CommonTK.ContentTypeAttachmentLabel]: 'Attachment',
  });
}
