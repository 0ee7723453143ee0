import { Injector, OnDestroy, Service, inject } from '@angular/core';
import { AbstractControl, ValidatorFn } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';
import { FieldType, FieldValidator, isNotNull } from '@sdk';
import { DateFunctions } from '@library/foundation/dates/date-functions';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { controlIterator } from '@library/foundation/forms/control-iterator';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import { ValidatorSet } from '@library/foundation/forms/validation-mode';
import { ExpressionContext } from '@library/expressions/expression-context';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { KnFormBuilder } from '@library/controls/kn-form-builder';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { originalField } from '../definition/original-field';
import { Answers } from '../field-node/answers';
import { FieldNodes } from '../field-node/field-nodes';
import { FormService } from '../form/form-service';
import { ControlManager } from './control-manager';
import { Scope } from './scope';
import { ValidatorBuilder } from './validator-builder';
import { validateTreeWith } from './validation-passes';

/**
 * Holds the record that a form's expressions read, and the controls of its fields. Each item of a repeat and each
 * dialog of an action has a scope of its own, whose controls hang in the tree of the form.
 */
@Service({ autoProvided: false })
export class ScopeManager implements OnDestroy {
  private readonly validatorBuilder = inject(ValidatorBuilder);
  private readonly contextProvider = inject(ContextProvider);
  private readonly formService = inject(FormService);
  private readonly translate = inject(TranslateService);
  private readonly formBuilder = inject(KnFormBuilder);
  private readonly children = new Set<ScopeManager>();
  private controlManager = this.createControlManager();
  private item?: RuntimeField | RuntimeDefinition;
  private startTime = '';
  private parentScope?: ScopeManager;
  private group!: KnControlGroup;

  /** What the form asks for here. */
  readonly fields = new FieldNodes(this, inject(Injector));
  /** Otherwise its fields are only shown here. */
  hasInputs = true;
  /** Whether the record begins with this form. */
  isNew = false;

  scope: Scope = {};
  /** What the form knows of the answers in it. */
  answers = new Answers();
  /** The record of a repeat's item. */
  seed?: Scope;

  get control(): KnControlGroup {
    return this.group;
  }

  get parent(): ScopeManager | undefined {
    return this.parentScope;
  }

  get root(): ScopeManager {
    return this.parent?.root ?? this;
  }

  /** Whether it shows what was answered on the way to an earlier state. */
  get holdsPastAction(): boolean {
    return this.parent ? this.parent.holdsPastAction : this.item?.type === FieldType.ActionGroup;
  }

  init(item: RuntimeField | RuntimeDefinition | null | undefined, parent?: ScopeManager): void {
    if (!item) return;
    this.item = isField(item) ? originalField(item) : item;
    this.parentScope = parent;
    this.startTime = DateFunctions.getDateTimeFormattedNow();
    this.fields.end();
    this.children.clear();
    this.controlManager = this.createControlManager();
    const controls = this.controlManager.buildControls(item.fields);
    this.group = isField(item)
      ? this.controlManager.addControlGroup(item, controls)
      : new KnControlGroup(controls);
    if (this.formService.disabled) this.group.disable();
    parent?.attach(this);
    this.linkDependencies(item.fields);
  }

  /** Leaves the parent's tree, and lets go of everything outside that its controls depended on. */
  ngOnDestroy(): void {
    this.fields.end();
    if (!this.parent) return;
    this.parent.detach(this);
    for (const control of controlIterator(this.group as AbstractControl)) {
      (control as Partial<LinkedControl>).removeDependencies?.();
    }
  }

  /** What formulas read. */
  readonly createScope = (): Scope => this.answers.read(this.scope);

  readonly createContext = (self: unknown = null): ExpressionContext => ({
    self,
    root: this.root.createScope(),
    item: this.createScope(),
    seed: this.seed && this.createScope(),
    now: this.startTime,
    ...this.contextProvider.get(),
  });

  /** Writes what was answered elsewhere. */
  answer(name: string, value: unknown): void {
    const answer = this.answers.of(name);
    answer.origin = value == null ? undefined : { giver: 'user' };
    if (value === undefined) delete this.scope[name];
    else this.scope[name] = value;
    answer.holders.forEach((holder) => holder.answer.follow(value));
  }

  /** What the record holds for a field, asked for or not, also around this item. */
  contentOf(field: RuntimeField): unknown {
    const isOutside = field === this.item || !this.controlManager.getControl(field);
    return this.parent && isOutside ? this.parent.contentOf(field) : this.scope[field.identifier!];
  }

  getControl(field: RuntimeField): LinkedControl | null {
    return this.controlManager.getControl(field) ?? this.parent?.getControl(field) ?? null;
  }

  /** Replaces the rules of a field. */
  updateControl(field: RuntimeField, validators: readonly FieldValidator[]): void {
    this.controlManager.updateControl(field, validators);
  }

  getValidatorFn(control: AbstractControl, set = ValidatorSet.Initial): ValidatorFn[] | undefined {
    const own = this.controlManager.getValidatorFn(control, set);
    if (own) return own;
    for (const child of this.children) {
      const validators = child.getValidatorFn(control, set);
      if (validators) return validators;
    }
    return undefined;
  }

  validateExcludingRequired(control: LinkedControl): boolean {
    return validateTreeWith(control, (each) => this.getValidatorFn(each, ValidatorSet.RequiredExcluded));
  }

  private createControlManager(): ControlManager {
    return new ControlManager(
      this.validatorBuilder,
      this.formService,
      this.translate,
      this.createScope,
      this.createContext,
    );
  }

  private attach(child: ScopeManager): void {
    const isItem = child.item?.type === FieldType.Repeat;
    const target = isItem ? this.getControl(child.item as RuntimeField) : this.group;
    this.children.add(child);
    if (target?.disabled) child.group.disable();
    if (target instanceof KnControlArray) target.push(child.group);
    else if (target instanceof KnControlGroup) target.addControl(freeName(target), child.group);
  }

  private detach(child: ScopeManager): void {
    this.children.delete(child);
    try {
      this.formBuilder.detach(child.group);
    } catch (error) {
      console.warn('ScopeManager: child control not found', error);
    }
  }

  private linkDependencies(fields: RuntimeField[]): void {
    for (const { field } of fieldIterator(fields)) {
      if (!field.dependencies.length) continue;
      const dependencies = field.dependencies.map((dependency) => this.findDependency(dependency));
      this.controlManager.getControl(field)?.addDependencies(dependencies.filter(isNotNull));
    }
  }

  /** Inside an item the repeat stands for the item's own group, but its expressions read the whole list. */
  findDependency(field: RuntimeField): LinkedControl | null {
    const own = field === this.item ? undefined : this.controlManager.getControl(field);
    return own ?? this.parent?.findDependency(field) ?? null;
  }
}

/** Six random letters that no field of the group is called by. */
function freeName(group: KnControlGroup): string {
  const letters = Array.from({ length: 6 }, () => String.fromCharCode(97 + Math.floor(Math.random() * 26)));
  const name = letters.join('');
  return Object.hasOwn(group.controls, name) ? freeName(group) : name;
}

const isField = (item: RuntimeField | RuntimeDefinition): item is RuntimeField =>
  Object.hasOwn(FieldType, item.type ?? '');
