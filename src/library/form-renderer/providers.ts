import { InjectionToken, Provider, Type, inject } from '@angular/core';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { ExpandersService } from '@library/kit/expander/expanders-service';
import { FormSettings } from '@library/form-engine/form/form-settings';
import {
  FormNavigationService,
  NavigationService,
} from '@library/form-engine/navigation/form-navigation-service';
import {
  FormComponentRegistry,
  FormDescriptionListRegistry,
} from '@library/form-engine/form/form-component-registries';
import { KnFormComponentRegistry } from './registries/kn-form-component-registry';
import { KnFormDescriptionListRegistry } from './registries/kn-form-description-list-registry';

/**
 * What every form binds for itself. Its registries, unless the application has bound its own: bound for the whole
 * application, all the inputs there are would load before anyone signs in.
 */
export const FormBindings: Provider[] = [
  ExpandersService,
  { provide: FileUploader, useFactory: () => inject(FormSettings).uploader },
  { provide: NavigationService, useClass: FormNavigationService },
  withDefault(FormComponentRegistry, KnFormComponentRegistry),
  withDefault(FormDescriptionListRegistry, KnFormDescriptionListRegistry),
];

function withDefault(token: InjectionToken<ComponentRegistry>, type: Type<ComponentRegistry>): Provider {
  return {
    provide: token,
    useFactory: () => inject(token, { optional: true, skipSelf: true }) ?? inject(type),
  };
}
