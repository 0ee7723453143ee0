/*
 * Looks up the component for a field, creates it in place and ties it to a `FieldNode`, which
 * holds the answer, the visibility and the warning. This happens once, at the first change of the
 * inputs; later changes of scope or content only reach the node's answer. What the user gives runs
 * the other way, from the component through `answer` into the node, and is emitted only if the
 * node accepts it. In a form the `ScopeManager` opens the node; elsewhere the host makes and ends
 * its own.
 */
import {
  Component,
  ComponentRef,
  DestroyRef,
  ElementRef,
  EnvironmentInjector,
  Injector,
  OnChanges,
  SimpleChanges,
  Type,
  ViewContainerRef,
  effect,
  inject,
  input,
  output,
  reflectComponentType,
  viewChild,
} from '@angular/core';
import { FieldTemplate, FieldType } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import {
  ComponentRegistry,
  ComponentRegistryOptions,
  ComponentRegistryType,
} from '@library/foundation/forms/component-registry';
import { MessageLevelIcons } from '@library/foundation/forms/field-classes';
import { keepHeight } from '@library/kit/keep-height';
import { Message } from '@library/kit/message/message';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldWarning } from '../behaviours/field-warning';
import { FormFieldService } from '../behaviours/form-field-service';
import { createControl } from '../field-node/create-control';
import { FieldNode } from '../field-node/field-node';
import { FormService } from '../form/form-service';
import { isVisible } from '../form/user-roles';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { WorkflowService } from '../workflow/workflow-service';
import { CssClasses, FieldTypeComponent } from './field-type-component';
import { FieldView } from './field-view';
import { hostClasses } from './host-classes';

/** Shows one field by the component that the registry in reach gives for it. Inside a form the field's rules apply. */
@Component({
  selector: 'kn-field',
  imports: [Message],
  template: `
    <ng-container #place />
    @if (node?.warning?.message(); as warning) {
      <kn-message
        leavesRetry
        [class]="warning.level"
        [icon]="icons[warning.level]"
        [failure]="warning.failure"
        [retry]="warning.retry"
      >
        {{ warning.text }}
      </kn-message>
    }
  `,
  styleUrl: './field-host.css',
  providers: [{ provide: FormFieldService, useFactory: () => inject(FieldHost).node?.rules }],
})
export class FieldHost implements OnChanges {
  /**
   * The first value settles node and component for the life of the host. Fields inside this one
   * read it as their parent.
   */
  readonly field = input.required<RuntimeField>();
  /** The record that holds the field's value under its identifier. */
  readonly scope = input<Scope | null>();
  /** For a value that stands outside the scope. */
  readonly content = input<unknown>();
  /**
   * Handed over once, when the component is drawn; a later change does not reach it.
   */
  readonly cssClass = input<CssClasses>();
  /** For an input outside a form. */
  readonly control = input<LinkedControl>();

  /** Tells what the user answered; the scope holds it by then. */
  readonly contentChange = output<unknown>();

  protected readonly icons = MessageLevelIcons;
  /** Missing when the user may not see the field. */
  node?: FieldNode;

  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly place = viewChild.required('place', { read: ViewContainerRef });
  private readonly registry = inject(ComponentRegistry);
  private readonly contextProvider = inject(ContextProvider);
  private readonly enclosing = inject(FieldHost, { optional: true, skipSelf: true });
  /**
   * These three are null outside a form. Without a scope manager the host owns its node; without a
   * workflow no field is active and the registry hears of no parent.
   */
  private readonly workflow = inject(WorkflowService, { optional: true });
  private readonly scopeManager = inject(ScopeManager, { optional: true });
  private readonly formService = inject(FormService, { optional: true });
  private readonly destroyRef = inject(DestroyRef);

  ngOnChanges({ field, scope, content }: SimpleChanges<FieldHost>): void {
    // `create` reads the scope itself, so only later changes have to move the answer, and only
    // where no scope manager looks after it.
    if (field?.isFirstChange()) this.create(this.field());
    else if (scope && !this.scopeManager) this.node?.answer.move(this.scope() ?? {});
    // An unbound `content` never shows up among the changes, so the value from the scope stands.
    // After `create` this applies at once, too.
    if (content) this.node?.answer.follow(this.content());
  }

  private create(field: RuntimeField): void {
    // Stops before there is a node: no rules start and no component is made, which is why other
    // methods must expect `node` to be missing.
    if (!isVisible(field, this.contextProvider)) {
      this.element.classList.add('hidden');
      return;
    }
    const isActive = this.workflow?.isActive(field);
    const type = this.registry.get(field.type, this.registryOptions(field, isActive));
    // Not a reason to stop: the node is still opened and the element marked, so the field keeps
    // its place and its rules without a component.
    if (!type) console.error('No component found', field.type, field.identifier);
    this.node = this.findNode(field);
    this.markElement(field, !!isActive);
    this.followHidden(this.node);
    if (type) this.draw(type, this.node);
    if (this.node.warning) this.keepPlaces(this.node.warning);
  }

  private registryOptions(field: RuntimeField, isActive?: boolean): ComponentRegistryOptions {
    const { tags, isDataSourceMappingField } = field;
    // Outside a form, or for a field that no other encloses, this is empty, and the options then
    // lack both `parent` and `isDataSourceMappingField`.
    const parent = this.workflow && this.enclosing?.field();
    return { tags, isActive, ...(parent && { parent, isDataSourceMappingField }) };
  }

  private findNode(field: RuntimeField): FieldNode {
    const scope = this.scope() ?? {};
    if (!this.scopeManager) {
      const isInput = this.registry.type === ComponentRegistryType.Input;
      // A control handed in goes before a new one. Where fields are only displayed there is none,
      // and the node gets null.
      const control = isInput ? (this.control() ?? createControl(field.type)) : null;
      const node = new FieldNode(field, scope, control);
      // Only a node made here is ended here; one from the scope manager is not this host's to end.
      this.destroyRef.onDestroy(() => node.end());
      return node;
    }
    const node = this.scopeManager.fields.open(field, scope);
    // What holds it may present it in its own way.
    if (field !== node.original) node.present(field);
    return node;
  }

  private draw(type: Type<unknown>, node: FieldNode): void {
    // With this injector the component and the fields inside it find this host as `enclosing`, and
    // its `FormFieldService`. That service is taken from `node` when first asked for, so `node`
    // must be set before this line.
    const shown = this.place().createComponent(type as Type<FieldTypeComponent>, { injector: this.injector });
    const component = shown.instance;
    const { requiredSuffix, optionalSuffix } = this.formService?.definitionSettings ?? {};
    const { isRequired, parent } = node.original;
    // The narrow column of a survey has room for what must be answered.
    const isRating = parent?.type === FieldType.Survey;
    // A required field gets the required suffix even in a survey. An optional one gets none there,
    // and the optional suffix elsewhere.
    const suffix = isRequired ? requiredSuffix : isRating ? undefined : optionalSuffix;
    // An undefined suffix leaves the component's own default alone, while an empty one replaces
    // it.
    if (suffix !== undefined) component.suffix = suffix;
    component.contentChange = { emit: (value) => this.answer(value) };
    // Bound, because the message calls it apart from the component. A component without `retry`
    // sets undefined, and nothing is offered.
    node.warning?.retry.set(component.retry?.bind(component));
    if (component instanceof FieldView) {
      component.node = node;
      component.hostClass = this.cssClass();
    } else this.keepTold(shown, node);
  }

  /** A component that knows no nodes has inputs, or plain members. */
  private keepTold(shown: ComponentRef<FieldTypeComponent>, node: FieldNode): void {
    const component = shown.instance;
    // `setInput` works for declared inputs only, so any other member is assigned directly.
    const inputs = reflectComponentType(shown.componentType)?.inputs.map(({ propName }) => propName);
    component.control = node.control;
    component.cssClass = this.cssClass();
    const tell = () => {
      const { scope } = node.answer;
      const told = { field: node.field(), content: node.answer.value(), scope, options: node.options() };
      for (const [member, value] of Object.entries(told)) {
        if (inputs?.includes(member)) shown.setInput(member, value);
        else Object.assign(component, { [member]: value });
      }
    };
    // The effect runs later, so the first call makes sure that the members are set before the
    // component is drawn. After that, each signal read in `tell` brings a new round.
    tell();
    effect(tell, { injector: this.injector });
  }

  /** An effect of the application runs before anything is drawn. */
  private keepPlaces(warning: FieldWarning): void {
    // With the host's own injector the effect would run as part of its view. This one belongs to
    // the environment and outlives the host, so it is destroyed by hand below.
    const injector = this.injector.get(EnvironmentInjector);
    let latest = warning.message();
    const keeping = effect(
      () => {
        // The first run finds the message it started with and does nothing. On a real change the
        // element still shows the old message, so `keepHeight` meets the height from before.
        if (warning.message() === latest) return;
        latest = warning.message();
        keepHeight(this.element);
      },
      { injector },
    );
    this.destroyRef.onDestroy(() => keeping.destroy());
  }

  private answer(value: unknown): void {
    if (this.node?.answer.give(value)) this.contentChange.emit(value);
  }

  /** In code: a binding would draw the fields around this one anew whenever it hides. */
  private markElement(field: RuntimeField, isActive: boolean): void {
    const { classList, className, dataset } = this.element;
    const { type, column, summary } = hostClasses(field, isActive, this.registry.type);
    classList.add(type);
    // A column class set where the host is used wins over the width of the field.
    if (!className.includes('col-')) classList.add(column);
    classList.toggle('summary', summary);
    classList.toggle('smart-form-field', !!this.workflow);
    if (field.identifier) dataset['identifier'] = field.identifier;
  }

  private followHidden(node: FieldNode): void {
    const { classList } = this.element;
    // A place of which a question shows no part is there to be read all the same.
    const isDisplay = this.registry.type === ComponentRegistryType.Display;
    const isNeverShown = isDisplay ? node.original.template === FieldTemplate.Hidden : node.isNeverShown;
    // A field that is never shown stays hidden whatever the changes say.
    const follow = (isHidden: boolean) => classList.toggle('hidden', isHidden || isNeverShown);
    // Applies the present state at once; the subscription brings what changes later.
    follow(node.hidden);
    const following = node.hiddenChanges.subscribe(follow);
    // In a form this host does not end the node, so it has to let go of it itself.
    this.destroyRef.onDestroy(() => following.unsubscribe());
  }
}
