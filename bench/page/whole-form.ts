import { Component, EnvironmentProviders, Provider, effect, inject, input, signal } from '@angular/core';
import { provideTranslateService } from '@ngx-translate/core';
import { Definition, FieldType } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { Form } from '@library/form-renderer/form/form';

export const formProviders: (Provider | EnvironmentProviders)[] = [
  provideTranslateService(),
  { provide: ContextProvider, useValue: { get: () => ({}) } },
  { provide: FormSettings, useValue: {} },
];

/** What a user opens: the published definition, with everything around its fields. */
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
  protected readonly definition = signal<RuntimeDefinition | undefined>(undefined);
  protected readonly record = FormFunctions.amendFormData();

  constructor() {
    effect(async () => this.definition.set(await this.adapter.transform(toDefinition(this.names()))));
  }
}

function toDefinition(names: string[]): Definition {
  const fields = names.map((name, index) => ({
    type: FieldType.Text,
    identifier: name,
    label: name,
    isRequired: true,
    showIf: index % 10 === 9 ? `${names[index - 1]} != null` : undefined,
  }));
  const transitions = [{ source: 'Start', target: 'Sent', action: 'Send', actionLabel: 'Send' }];
  return { identifier: 'bench', fields: [{ type: FieldType.Section, label: 'All', transitions, fields }] };
}
