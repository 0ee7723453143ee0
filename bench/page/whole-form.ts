/*
 * Sets up and draws a complete form as the library renders it. The providers serve the table and
 * content measurements too. WholeForm turns its kind and names into a definition and a record, has
 * the adapter transform the definition, and draws the form once the result is there.
 */
import { Component, EnvironmentProviders, Provider, effect, inject, input, signal } from '@angular/core';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { FormData } from '@sdk';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { lazyMarkdownProvider } from '@library/kit/markdown/lazy-markdown-provider';
import { DefaultLocationProvider } from '@library/foundation/location/default-location-provider';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { Form } from '@library/form-renderer/form/form';
import { createForm } from './definitions';

/**
 * Context and settings are empty objects here, so neither brings values of its own into a
 * measurement.
 */
export const formProviders: (Provider | EnvironmentProviders)[] = [
  provideTranslateService(),
  { provide: ContextProvider, useValue: { get: () => ({}) } },
  { provide: FormSettings, useValue: {} },
  { provide: MarkdownProvider, useFactory: lazyMarkdownProvider },
  {
    provide: LocationProvider,
    // The factory runs in an injection context, which is what allows inject in its arguments.
    useFactory: () => new DefaultLocationProvider(inject(TranslateService), inject(WindowWrapper)),
  },
  { provide: DataDisplayService, useExisting: KnDataDisplayService },
];

/** What a user opens: a published definition, with everything around its fields. */
@Component({
  selector: 'bench-whole-form',
  imports: [Form],
  template: `
    @if (definition(); as definition) {
      <kn-form [definition]="definition" [formData]="record" />
    }
  `,
  styles: ':host { display: block; height: 100vh; }',
})
export class WholeForm {
  private readonly adapter = inject(RuntimeDefinitionAdapter);
  readonly names = input.required<string[]>();
  readonly kind = input('form');
  /**
   * While this is undefined the template draws nothing, which is why the measurement waits for an
   * input.
   */
  protected readonly definition = signal<RuntimeDefinition | undefined>(undefined);
  protected record: FormData = {};

  constructor() {
    // The effect runs after the constructor, when the required names have been set; reading them
    // earlier would throw. Both inputs are read before the first await, as Angular does not track
    // signals read after it.
    effect(async () => {
      const { definition, record } = createForm(this.kind(), this.names());
      const runtime = await this.adapter.transform(definition);
      // The record is a plain field whose assignment notifies nobody. It is filled before the
      // signal is set, because the signal makes the template draw and read both.
      this.record = FormFunctions.amendFormData(record, runtime);
      this.definition.set(runtime);
    });
  }
}
