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
import { WorkflowService } from '../workflow/workflow-service';
import { createControl } from './create-control';
import { hostClasses } from './host-classes';
import { hostField } from './host-field';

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
    this.markElement(field, !!isActive);
    this.host = this.handOver(field, component as FieldTypeComponent);
    this.followHidden(this.host);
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
    const { requiredSuffix, optionalSuffix } = this.formService?.definitionSettings ?? {};
    const suffix = field.isRequired ? requiredSuffix : optionalSuffix;
    const hasInput = this.registry.type === ComponentRegistryType.Input;
    const scope = this.scope() ?? {};
    if (suffix !== undefined) component.suffix = suffix;
    component.cssClass = this.cssClass();
    component.contentChange = { emit: (value) => this.answer(value) };
    if (this.workflow) {
      this.rules = this.injector.get(FormFieldService);
      return hostField(field, { injector: this.injector, scope, hasInput }, component);
    }
    const host = new HostedField(
      field,
      component,
      hasInput ? (this.control() ?? createControl(field.type)) : null,
    );
    host.scope = scope;
    return host;
  }

  private answer(value: unknown): void {
    if (!this.rules) this.host?.answer(value);
    else if (!this.rules.answer(value)) return;
    this.contentChange.emit(value);
  }

  /** In code: a binding would draw the fields around this one anew whenever it hides. */
  private markElement(field: RuntimeField, isActive: boolean): void {
    const { classList, className, dataset } = this.element;
    const { type, column, summary } = hostClasses(field, isActive, this.registry.type);
    classList.add(type);
    if (!className.includes('col-')) classList.add(column);
    classList.toggle('summary', summary);
    classList.toggle('smart-form-field', !!this.workflow);
    if (field.identifier) dataset['identifier'] = field.identifier;
  }

  private followHidden(host: HostedField): void {
    const { classList } = this.element;
    const isNeverShown = host.field.template === FieldTemplate.Hidden;
    const follow = (isHidden: boolean) => classList.toggle('hidden', isHidden || isNeverShown);
    follow(host.hidden);
    host.hiddenChanges.subscribe(follow);
  }
}
