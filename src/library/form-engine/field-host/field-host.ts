import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  OnChanges,
  SimpleChanges,
  ViewContainerRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { FieldTemplate } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import {
  ComponentRegistry,
  ComponentRegistryOptions,
  ComponentRegistryType,
} from '@library/foundation/forms/component-registry';
import { MessageLevelIcons } from '@library/foundation/forms/field-classes';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { Message } from '@library/kit/message/message';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { CssClasses, FieldTypeComponent } from '../behaviours/field-type-component';
import { FormFieldService } from '../behaviours/form-field-service';
import { HostedField } from '../behaviours/hosted-field';
import { FormService } from '../form/form-service';
import { signedInUser } from '../form/user-roles';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { isSection } from '../workflow/sections';
import { WorkflowService } from '../workflow/workflow-service';
import { createControl } from './create-control';
import { hostClasses } from './host-classes';

/** Shows one field by the component that the registry in reach gives for it. Inside a form the field's rules apply. */
@Component({
  selector: 'kn-field',
  imports: [Message],
  template: `
    <ng-container #place />
    @if (rules?.warning?.message(); as warning) {
      <kn-message [class]="warning.level" [icon]="icons[warning.level]" [actions]="warning.actions">
        {{ warning.text }}
      </kn-message>
    }
  `,
  styleUrl: './field-host.css',
  providers: [FormFieldService],
})
export class FieldHost implements OnChanges {
  readonly field = input.required<RuntimeField>();
  /** The record that holds the field's value under its identifier. */
  readonly scope = input<Scope | null>();
  /** For a value that stands outside the scope. */
  readonly content = input<unknown>();
  readonly cssClass = input<CssClasses>();
  /** For an input outside a form. */
  readonly control = input<LinkedControl>();

  /** Tells what the user answered; the scope holds it by then. */
  readonly contentChange = output<unknown>();

  protected readonly icons = MessageLevelIcons;
  protected rules?: FormFieldService;

  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly place = viewChild.required('place', { read: ViewContainerRef });
  private readonly registry = inject(ComponentRegistry);
  private readonly contextProvider = inject(ContextProvider);
  private readonly enclosing = inject(FieldHost, { optional: true, skipSelf: true });
  private readonly workflow = inject(WorkflowService, { optional: true });
  private readonly scopeManager = inject(ScopeManager, { optional: true });
  private readonly formService = inject(FormService, { optional: true });
  private host?: HostedField;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.host?.release());
  }

  /** Missing when the user may not see the field. */
  get hostedField(): HostedField | undefined {
    return this.host;
  }

  ngOnChanges({ field, scope, content }: SimpleChanges<FieldHost>): void {
    if (field?.isFirstChange()) this.create(this.field());
    else if (scope && this.host) this.host.scope = this.scope();
    if (content && this.host) this.host.content = this.content();
  }

  private create(field: RuntimeField): void {
    if (!this.isGranted(field)) {
      this.element.classList.add('hidden');
      return;
    }
    const isActive = this.workflow?.isActive(field);
    const type = this.registry.get(field.type, this.registryOptions(field, isActive));
    if (!type) console.error('No component found', field.type, field.identifier);
    // Without one the form still counts the answer that is stored.
    const component = type ? this.place().createComponent(type, { injector: this.injector }).instance : {};
    this.host = this.handOver(field, component as FieldTypeComponent);
    this.markElement(field, !!isActive);
    this.followRules(this.host);
  }

  /** Without a user there is nobody to keep it from. */
  private isGranted({ visibleTo }: RuntimeField): boolean {
    if (!visibleTo.length) return true;
    const user = signedInUser(this.contextProvider);
    return !user || RoleFunctions.areRolesMatching(user.roles, visibleTo);
  }

  private registryOptions(field: RuntimeField, isActive?: boolean): ComponentRegistryOptions {
    const { tags, isDataSourceMappingField } = field;
    const parent = this.workflow && this.enclosing?.field();
    return { tags, isActive, ...(parent && { parent, isDataSourceMappingField }) };
  }

  private handOver(field: RuntimeField, component: FieldTypeComponent): HostedField {
    const isClosed = isSection(field) && !this.workflow?.isOpen(field);
    const host = new HostedField(field, component, this.findControl(field), isClosed);
    const { requiredSuffix, optionalSuffix } = this.formService?.definitionSettings ?? {};
    const suffix = field.isRequired ? requiredSuffix : optionalSuffix;
    if (suffix !== undefined) component.suffix = suffix;
    component.field = field;
    host.scope = this.scope();
    component.cssClass = this.cssClass();
    component.contentChange = { emit: (value) => this.answer(host, value) };
    return host;
  }

  private findControl(field: RuntimeField): LinkedControl | undefined {
    if (this.scopeManager) return this.scopeManager.getControl(field) ?? createControl(field.type);
    const isInput = this.registry.type === ComponentRegistryType.Input;
    return isInput ? (this.control() ?? createControl(field.type)) : undefined;
  }

  private answer(host: HostedField, value: unknown): void {
    host.answer(value);
    this.contentChange.emit(value);
  }

  /** In code: a binding would draw the fields around this one anew whenever it hides. */
  private markElement(field: RuntimeField, isActive: boolean): void {
    const { classList, className, dataset } = this.element;
    const { type, column, summary } = hostClasses(field, isActive, this.registry.type);
    classList.add(type);
    if (!className.includes('col-')) classList.add(column);
    classList.toggle('summary', summary);
    classList.toggle('hidden', field.template === FieldTemplate.Hidden);
    if (field.identifier) dataset['identifier'] = field.identifier;
  }

  private followRules(host: HostedField): void {
    const isNeverShown = host.field.template === FieldTemplate.Hidden;
    host.hiddenChanges.subscribe((isHidden) =>
      this.element.classList.toggle('hidden', isHidden || isNeverShown),
    );
    if (!this.workflow) return;
    this.element.classList.add('smart-form-field');
    this.rules = this.injector.get(FormFieldService);
    this.rules.init(host, this.registry.type === ComponentRegistryType.Input);
  }
}
