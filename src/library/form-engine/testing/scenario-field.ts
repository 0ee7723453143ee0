/*
 * Plays a form as a page would, without any elements. `showFields` makes a `ScenarioField` for
 * each visible field, with an injector, a host and, for a `KnControl`, an input of its own; groups
 * nest further fields, and repeats hold a `ScenarioItem` for each record. Items come into being in
 * `draw`, so a scenario draws before it looks into a list, and again after the record changes.
 * Whoever creates the outermost fields or items must destroy them, which takes down all below.
 */
import { DestroyableInjector, EventEmitter, Injector, runInInjectionContext } from '@angular/core';
import { FieldType } from '@sdk';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldTypeComponent } from '../behaviours/field-type-component';
import { FormFieldService } from '../behaviours/form-field-service';
import { HostedField } from '../behaviours/hosted-field';
import { hostField } from '../field-host/host-field';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { startScope } from '../scope/start-scope';
import { WorkflowService } from '../workflow/workflow-service';

/** An input without an element. */
class ScenarioInput extends KnControlValueAccessor {
  override readonly valueChange = new EventEmitter<unknown>();
}

/** The fields that a container shows; those of actions show only in their dialog. */
export function showFields(
  fields: RuntimeField[],
  scope: Scope,
  injector: Injector,
  enclosing?: ScenarioField,
): ScenarioField[] {
  // Asked once, when the fields are made; later changes show in `isVisible` of the field.
  const workflow = injector.get(WorkflowService);
  return fields
    .filter((field) => field.type !== FieldType.ActionGroup && workflow.isVisible(field))
    .map((field) => new ScenarioField(field, scope, injector, enclosing));
}

/** One field as its host, its container and its input treat it on a page. */
export class ScenarioField {
  private readonly injector: DestroyableInjector;
  private readonly input?: ScenarioInput;
  /**
   * The content last handed to the input. It starts undefined, so a first drawing without content
   * leaves the input untouched.
   */
  private boundContent: unknown;
  readonly component: FieldTypeComponent;
  readonly host: HostedField;
  readonly service: FormFieldService;
  readonly children: ScenarioField[];
  items: ScenarioItem[] = [];

  constructor(
    readonly field: RuntimeField,
    scope: Scope,
    parent: Injector,
    private readonly enclosing?: ScenarioField,
  ) {
    this.component = { field };
    // A service for this field alone, while all else is found through the parent.
    this.injector = Injector.create({ providers: [FormFieldService], parent });
    this.host = hostField(field, { injector: this.injector, scope }, this.component);
    this.service = this.injector.get(FormFieldService);
    const { control } = this.host;
    // The fields of a repeat belong to its items, each with a record of its own, so none are made
    // here. Others hang below this field's injector and share its scope.
    this.children = this.isRepeat ? [] : showFields(field.fields, scope, this.injector, this);
    if (control instanceof KnControl) {
      // `inject` works only within an injection context, which creating the class by hand would
      // otherwise lack.
      this.input = runInInjectionContext(this.injector, () => new ScenarioInput());
      this.input.control = control;
      this.input.valueChange.subscribe((value) => this.service.answer(value));
    }
  }

  /**
   * A field within a hidden one is hidden too, however deep. Items pass on their repeat as the
   * enclosing field, so the chain runs through lists as well.
   */
  get isVisible(): boolean {
    return !this.host.hidden && (this.enclosing?.isVisible ?? true);
  }

  /** What a person types or picks. */
  answer(value: unknown): void {
    const { control } = this.host;
    // A scenario that answers what no person could reach fails at once, instead of testing a state
    // that can't arise.
    if (!this.isVisible || control?.disabled)
      throw new Error(`'${this.field.identifier}' takes no answer now`);
    // Marked before the value changes, so that whatever reacts to the change already finds the
    // control dirty and touched.
    control?.markAsDirty();
    control?.markAsTouched();
    // Without a `KnControl` there is no input to pass the value on, so the service is told
    // directly.
    if (control instanceof KnControl) control.setValue(value);
    else this.service.answer(value);
  }

  /** Hands the record's values to the inputs, as drawing the page does. */
  draw(): void {
    const { content } = this.host;
    if (this.isRepeat) this.drawItems(Array.isArray(content) ? content : []);
    this.children.forEach((child) => child.draw());
    // Like a template binding, this assigns only what differs from the last drawing. What the
    // input holds by now is not compared: if the content stayed the same, the input keeps what was
    // typed.
    if (!this.input || Object.is(content, this.boundContent)) return;
    this.boundContent = content;
    this.input.value = content;
  }

  /**
   * From the inside out: the injector goes last, since the host and the fields below still depend
   * on it.
   */
  destroy(): void {
    this.children.forEach((child) => child.destroy());
    this.items.forEach((item) => item.destroy());
    this.host.release();
    this.injector.destroy();
  }

  /**
   * Follows a path such as `['tools', '0', 'toolName']`: the name of the repeat, the index of an
   * item, then a field in it. Groups are left out of the path, as a name that does not match is
   * looked for among the children. An item that has not been drawn gives undefined.
   */
  find([name, ...rest]: string[]): ScenarioField | undefined {
    if (this.field.identifier === name) {
      if (!rest.length) return this;
      return this.items[Number(rest[0])]?.find(rest.slice(1));
    }
    return findField(this.children, [name, ...rest]);
  }

  private get isRepeat(): boolean {
    return this.field.type === FieldType.Repeat;
  }

  /**
   * Items are matched by the identity of their record, not by its content. A record that moves in
   * the list keeps its item with controls and state, while an equal copy gets a new one.
   */
  private drawItems(records: Scope[]): void {
    const former = this.items;
    this.items = records.map(
      (record) =>
        former.find((item) => item.record === record) ??
        new ScenarioItem(this.component.field!, record, this.injector, this),
    );
    // Items whose record is gone are destroyed before the others are drawn, so that their controls
    // no longer take part.
    former.filter((item) => !this.items.includes(item)).forEach((item) => item.destroy());
    this.items.forEach((item) => item.draw());
  }
}

/** One item of a repeat, or the dialog of an action. */
export class ScenarioItem {
  private readonly injector: DestroyableInjector;
  private readonly fields: ScenarioField[];
  readonly control: KnControlGroup;

  constructor(
    field: RuntimeField,
    readonly record: Scope,
    parent: Injector,
    enclosing?: ScenarioField,
  ) {
    // A `ScopeManager` of its own; `startScope` finds the enclosing one by skipping this injector.
    this.injector = Injector.create({ providers: [ScopeManager], parent });
    // Must run before the fields are shown: it gives the scope its record and control, on which
    // the hosts of the fields build.
    this.control = startScope(this.injector, field, record).control;
    this.fields = showFields(field.fields, record, this.injector, enclosing);
  }

  find(path: string[]): ScenarioField | undefined {
    return findField(this.fields, path);
  }

  draw(): void {
    this.fields.forEach((field) => field.draw());
  }

  destroy(): void {
    this.fields.forEach((field) => field.destroy());
    this.injector.destroy();
  }
}

/**
 * Searches depth first in the order of the fields, and the first match wins.
 */
export function findField(fields: ScenarioField[], path: string[]): ScenarioField | undefined {
  for (const field of fields) {
    const found = field.find(path);
    if (found) return found;
  }
  return undefined;
}
