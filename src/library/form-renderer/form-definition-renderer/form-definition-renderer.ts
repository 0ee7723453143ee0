import { Component, DestroyRef, Injector, OnInit, inject, input, output } from '@angular/core';
import { FormData } from '@sdk';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FieldList } from '@library/form-engine/containers/field-list/field-list';
import { FormServiceProviders } from '@library/form-engine/form/form-service-providers';
import { startForm } from '@library/form-engine/form/start-form';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { FormBindings } from '../providers';
import { KnFormComponentRegistry } from '../registries/kn-form-component-registry';

/**
 * The fields of a form inside a screen of the host's own: no title, no list of sections and no actions. The answers
 * stand in the record that the host gave.
 */
@Component({
  selector: 'kn-form-definition-renderer',
  imports: [FieldList],
  template: `<kn-field-list [fields]="definition().fields" [scope]="formData()" />`,
  providers: [
    ...FormServiceProviders,
    ...FormBindings,
    { provide: ComponentRegistry, useExisting: KnFormComponentRegistry },
  ],
  styles: ':host { display: block }',
})
export class FormDefinitionRenderer implements OnInit {
  readonly definition = input.required<RuntimeDefinition>();
  /** Edited in place. */
  readonly formData = input.required<FormData>();
  readonly disabled = input(false);
  /** Whether the user has changed the record, at each of its changes. */
  readonly edited = output<boolean>();

  private readonly injector = inject(Injector);
  private readonly scopeManager = inject(ScopeManager);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    startForm(this.injector, this.definition(), this.formData(), this.disabled());
    const { control } = this.scopeManager;
    const changes = control.valueChanges.subscribe(() => this.edited.emit(control.dirty));
    this.destroyRef.onDestroy(() => changes.unsubscribe());
  }
}
