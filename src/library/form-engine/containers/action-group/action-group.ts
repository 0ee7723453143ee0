/*
 * Shows what was filled in for one action, as a box that can be read but not edited. It has a
 * ScopeManager of its own and makes the description list registry answer for ComponentRegistry, so
 * what is created inside looks its components up there. On init it picks the granted fields,
 * starts the scope and disables the resulting control in the same step.
 */
import { Component, Injector, OnInit, inject } from '@angular/core';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import { RuntimeField } from '@library/data/runtime-definition';
import { FormDescriptionListRegistry } from '../../form/form-component-registries';
import { ScopeManager } from '../../scope/scope-manager';
import { startScope } from '../../scope/start-scope';
import { FieldBox } from '../field-box/field-box';
import { FieldContainer } from '../field-container';
import { FieldList } from '../field-list/field-list';

/** What was answered when an action was taken, from the record of that time. */
@Component({
  selector: 'kn-action-group',
  imports: [FieldBox, FieldList],
  template: `
    <kn-field-box [field]="field" [small]="isSummary">
      <kn-field-list [fields]="fields" [scope]="scope" />
    </kn-field-box>
  `,
  styles: ':host { display: block; }',
  providers: [ScopeManager, { provide: ComponentRegistry, useExisting: FormDescriptionListRegistry }],
  host: { class: 'kn-form-group kn-box', '[class.disabled]': '!isSummary' },
})
export class ActionGroup extends FieldContainer implements OnInit {
  private readonly injector = inject(Injector);
  protected fields: RuntimeField[] = [];

  ngOnInit(): void {
    const { field, injector, scope } = this;
    this.fields = field.fields.filter((child) => this.formService.isGranted(child));
    // The scope is started for the whole field, not for the filtered list above.
    startScope(injector, field, scope, null).control.disable();
  }
}
