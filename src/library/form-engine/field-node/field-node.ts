import { DestroyableInjector, Injector, Signal, WritableSignal, computed, signal } from '@angular/core';
import { FieldType } from '@sdk';
import { Subject } from 'rxjs';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { KnControl } from '@library/controls/kn-control';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { HierarchyUnitCache } from '@library/inputs/hierarchy/hierarchy-unit-cache';
import { FieldWarning } from '../behaviours/field-warning';
import { FormFieldService } from '../behaviours/form-field-service';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { isSection } from '../workflow/sections';
import { WorkflowService } from '../workflow/workflow-service';
import { Answer, Origin, answerIn } from './answer';
import { FieldUploads } from './field-uploads';
import { RepeatItems } from './repeat-items';

/** Where a form asks for a field. */
export interface FieldPlace {
  scopeManager: ScopeManager;
  injector: Injector;
  /** The field around this one, also around the item that this one is in. */
  parent?: FieldNode;
}

const patternUtil = new PatternUtil();
/** Null and absent are the same to a form. */
const areSame = (a: unknown, b: unknown) => a === b || patternUtil.isEqual(a ?? null, b ?? null);

/** Keeps a control disabled while its field takes no answer, whoever enables what is around it. */
class ControlLock {
  constructor(private readonly isClosed: () => boolean) {}

  get disabled(): boolean {
    return this.isClosed();
  }
}

/**
 * A field from the moment when the form asks for it, drawn or not: its answer in the record, its control, and what
 * the form's rules make of it. Whatever shows a field reads it here.
 */
export class FieldNode {
  private readonly isHidden = signal(false);
  private readonly children = new Set<FieldNode>();
  private readonly workflow?: WorkflowService;
  private answerNote?: Answer;
  private rulesInjector?: DestroyableInjector;
  private ownUploads?: FieldUploads;
  private isGone = false;
  private isAnswerable?: boolean;
  /** For a field without a name, whose answer stands nowhere in the record. */
  private outside: unknown;

  /** Of a repeat. */
  readonly items?: RepeatItems;

  // The signals are made when somebody reads them: a long form has thousands of fields, most of them out of sight.
  private fieldSignal?: WritableSignal<RuntimeField>;
  private valueSignal?: WritableSignal<unknown>;
  private optionsSignal?: Signal<unknown[]>;
  private loadedSignal?: WritableSignal<unknown[] | undefined>;
  private shownSignal?: Signal<boolean>;
  private disabledSignal?: Signal<boolean>;
  private errorSignal?: Signal<string | null>;
  private hiddenSubject?: Subject<boolean>;

  constructor(
    /** As the definition has it. */
    readonly original: RuntimeField,
    /** The record that holds the answer. */
    public scope: Scope,
    readonly control?: LinkedControl | null,
    /** Missing outside a form, where no rules apply. */
    readonly place?: FieldPlace,
  ) {
    const { type, isReadOnly } = original;
    this.workflow = place?.injector.get(WorkflowService);
    // A closed section stays disabled, whether it shows or not.
    const isClosed = !!place && isSection(original) && !this.workflow?.isOpen(original);
    this.move(scope);
    if (control) {
      control.component = new ControlLock(() => isReadOnly || isClosed || this.isHidden());
      if (isReadOnly) control.disable({ onlySelf: true, emitEvent: false });
    }
    place?.parent?.children.add(this);
    if (place && type === FieldType.Repeat) this.items = new RepeatItems(this, place);
  }

  /** As variations present it. */
  get field(): Signal<RuntimeField> {
    return (this.fieldSignal ??= signal(this.original));
  }

  get value(): Signal<unknown> {
    return (this.valueSignal ??= signal(this.content));
  }

  /** Whether no condition hides it, or what it stands in. */
  get shown(): Signal<boolean> {
    return (this.shownSignal ??= computed(() => !this.isHidden() && (this.parent?.shown() ?? true)));
  }

  get disabled(): Signal<boolean> {
    const { control } = this;
    return (this.disabledSignal ??= computed(() => !control || (control.revision(), control.disabled)));
  }

  /** What is wrong with the answer, once the user should know. */
  get error(): Signal<string | null> {
    const { control } = this;
    return (this.errorSignal ??= computed(() =>
      control?.showError ? ((control.errors?.['message'] as string | undefined) ?? null) : null,
    ));
  }

  /** Of a choice, as its data source gives them. */
  get options(): Signal<unknown[]> {
    const { loadedOptions } = this;
    return (this.optionsSignal ??= computed(() => loadedOptions() ?? this.field().options));
  }

  get hiddenChanges(): Subject<boolean> {
    return (this.hiddenSubject ??= new Subject());
  }

  get parent(): FieldNode | undefined {
    return this.place?.parent;
  }

  /** Whether the user fills it in here; else it is only shown. */
  get hasInput(): boolean {
    const { place, original, workflow } = this;
    if (
      !place?.scopeManager.hasInputs ||
      place.scopeManager.holdsPastAction ||
      place.parent?.hasInput === false
    )
      return false;
    return !isSection(original) || !workflow?.isSummary(original);
  }

  /** Who gave the answer. */
  get origin(): Origin | undefined {
    return this.answerNote?.origin;
  }

  /** What the record holds at this moment. */
  get content(): unknown {
    const { identifier } = this.original;
    return identifier ? this.scope[identifier] : this.outside;
  }

  /** Made when somebody asks for it: most fields have no rules. */
  get rules(): FormFieldService | undefined {
    const { place } = this;
    if (!place || this.isGone) return undefined;
    this.rulesInjector ??= Injector.create({
      providers: [FormFieldService, HierarchyUnitCache, { provide: FieldNode, useValue: this }],
      parent: place.injector,
    });
    return this.rulesInjector.get(FormFieldService);
  }

  /** Of a field that takes files. */
  get uploads(): FieldUploads {
    return (this.ownUploads ??= new FieldUploads(this, this.place!.injector));
  }

  get isUploading(): boolean {
    return !!this.ownUploads && !this.ownUploads.areCompleted;
  }

  get warning(): FieldWarning | undefined {
    return this.rulesInjector && this.rules?.warning;
  }

  get hidden(): boolean {
    return this.isHidden();
  }

  set hidden(hidden: boolean) {
    if (hidden === this.hidden) return;
    this.isHidden.set(hidden);
    if (hidden) this.control?.disable();
    else if (!this.control?.parent?.disabled) this.control?.enable();
    this.hiddenSubject?.next(hidden);
    if (!hidden) this.fillInside();
  }

  /**
   * The one gate into the record, for what rules compute and for what inputs report: an upload, a position or a scan
   * may arrive when the form no longer asks for it. Nothing is taken in print, in a closed section, in the record of
   * a past action, or where a condition hides the field.
   */
  get isOpen(): boolean {
    // Another state of the record starts the form anew.
    this.isAnswerable ??= this.workflow?.isOpen(this.original) ?? true;
    return this.isAnswerable && this.isAsked;
  }

  /** The same for what rules compute. A value that is bound to others is kept right for other roles, too. */
  get isComputed(): boolean {
    const { original, workflow } = this;
    return original.bindTo ? this.isAsked && (workflow?.isFollowing(original) ?? true) : this.isOpen;
  }

  /** To another record. */
  move(scope: Scope): void {
    const { identifier } = this.original;
    this.scope = scope;
    this.answerNote?.holders.delete(this);
    if (!identifier) return;
    this.answerNote = answerIn(scope, identifier);
    this.answerNote.holders.add(this);
    this.valueSignal?.set(scope[identifier]);
    if (scope[identifier] != null) this.follow(scope[identifier]);
  }

  start(): void {
    const { sourceConfig, showIf, autofill, bindTo, variations } = this.original;
    if (sourceConfig || showIf || autofill || bindTo || variations.length) this.rules?.start();
    this.items?.follow(this.content);
  }

  end(): void {
    this.isGone = true;
    this.answerNote?.holders.delete(this);
    this.parent?.children.delete(this);
    this.items?.follow(undefined);
    this.rulesInjector?.destroy();
    this.ownUploads?.end();
  }

  present(field: RuntimeField): void {
    (this.fieldSignal ??= signal(field)).set(field);
  }

  offer(options: unknown[] | undefined): void {
    this.loadedOptions.set(options);
  }

  /** Takes what an input reports, unless it comes too late: the input then shows the record's answer again. */
  answer(value: unknown): boolean {
    if (areSame(value, this.content)) return false;
    const { isOpen } = this;
    if (isOpen) this.store(value, { giver: 'user' });
    else this.setControl(this.content);
    return isOpen;
  }

  /** Takes what a rule computed; false when nothing changes. */
  write(value: unknown, giver: Origin['giver'] = 'rule'): boolean {
    if (!this.isComputed || areSame(value, this.content)) return false;
    this.store(value, { giver, question: this.original });
    this.setControl(value);
    return true;
  }

  /** Shows what the record holds since somebody else has written into it. */
  follow(value: unknown): void {
    this.show(value);
    if (this.control instanceof KnControl) this.setControl(value);
  }

  private get loadedOptions(): WritableSignal<unknown[] | undefined> {
    return (this.loadedSignal ??= signal(undefined));
  }

  private get isAsked(): boolean {
    return !this.isGone && this.shown() && !this.place?.scopeManager.holdsPastAction;
  }

  private store(value: unknown, origin: Origin): void {
    const { identifier } = this.original;
    if (this.answerNote) this.answerNote.origin = origin;
    if (identifier) this.scope[identifier] = value;
    this.show(value);
    this.answerNote?.holders.forEach((other) => {
      if (other !== this) other.follow(value);
    });
  }

  private show(value: unknown): void {
    this.outside = value;
    this.valueSignal?.set(value);
    this.items?.follow(value);
  }

  private setControl(value: unknown): void {
    const { control } = this;
    if (control instanceof KnControl) {
      if (!areSame(control.value, value)) control.setValue(value);
    } else if (value == null) control?.reset();
    else control?.patchValue(value);
  }

  /** Automatic values wait until the field shows. */
  private fillInside(): void {
    for (const child of this.children) {
      if (child.rulesInjector) child.rules?.fill();
      child.fillInside();
    }
  }
}
