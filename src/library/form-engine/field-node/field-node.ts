import { DestroyableInjector, Injector, Signal, WritableSignal, computed, signal } from '@angular/core';
import { FieldTemplate, FieldType } from '@sdk';
import { Subject } from 'rxjs';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeField } from '@library/data/runtime-definition';
import { holdsParts } from '@library/foundation/records/field-types';
import { HierarchyUnitCache } from '@library/inputs/hierarchy/hierarchy-unit-cache';
import { FieldWarning } from '../behaviours/field-warning';
import { FormFieldService } from '../behaviours/form-field-service';
import { shownParts } from '../places/place-parts';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { isSection } from '../workflow/sections';
import { WorkflowService } from '../workflow/workflow-service';
import { FieldAnswer } from './field-answer';
import { FieldUploads } from './field-uploads';
import { RepeatItems } from './repeat-items';

/** Where a form asks for a field. */
export interface FieldPlace {
  scopeManager: ScopeManager;
  injector: Injector;
  /** The field around this one, also around the item that this one is in. */
  parent?: FieldNode;
}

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
 *
 * Its states, from what never changes to what each answer may change:
 *   isSeen         the user's roles and the record's state let it show at all
 *   isNeverShown   it only holds a value
 *   hasInput       it is filled in here, and not only read
 *   isAhead        its step has not been opened
 *   mayAnswer      this user may fill it in now, should it show
 *   shown          no condition hides it, or what it stands in; `hidden` is its own condition alone
 *   isOpen         `mayAnswer` and `shown`
 *   isRuledOut     its own condition holds for whoever looks at the record; `isLeftOut` also for what it stands in
 *   isComputed     what it is bound to is written into it
 */
export class FieldNode {
  private readonly isHidden = signal(false);
  private readonly children = new Set<FieldNode>();
  private readonly workflow?: WorkflowService;
  private rulesInjector?: DestroyableInjector;
  private ownUploads?: FieldUploads;
  private isGone = false;
  private isHiddenForGood = false;
  private isAnswerable?: boolean;
  private hidings = 0;

  /** Whether the user may see it at all. */
  readonly isSeen: boolean;
  /** Whether the record itself hides it, whoever looks at it and whenever. */
  isRuledOut = false;
  readonly answer: FieldAnswer;
  /** Of a step that the user has not come to. */
  isStepAhead = false;

  /** Of a repeat. */
  readonly items?: RepeatItems;

  // The signals are made when somebody reads them: a long form has thousands of fields, most of them out of sight.
  private fieldSignal?: WritableSignal<RuntimeField>;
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
    scope: Scope,
    readonly control?: LinkedControl | null,
    /** Missing outside a form, where no rules apply. */
    readonly place?: FieldPlace,
  ) {
    const { type, isReadOnly } = original;
    this.workflow = place?.injector.get(WorkflowService);
    this.isSeen = (this.workflow?.isVisible(original) ?? true) && (place?.parent?.isSeen ?? true);
    // A closed section stays disabled, whether it shows or not.
    const isClosed = !!place && isSection(original) && !this.workflow?.isOpen(original);
    const isPresent = place?.scopeManager.scope === scope;
    this.answer = new FieldAnswer(this, scope, isPresent ? place.scopeManager.answers : undefined);
    if (control) {
      control.component = new ControlLock(() => isReadOnly || isClosed || !this.isSeen || this.isHidden());
      if (isReadOnly) control.disable({ onlySelf: true, emitEvent: false });
    }
    place?.parent?.children.add(this);
    if (place && type === FieldType.Repeat) this.items = new RepeatItems(this, place);
  }

  /** As variations present it. */
  get field(): Signal<RuntimeField> {
    return (this.fieldSignal ??= signal(this.original));
  }

  /** Whether no condition hides it, or what it stands in. */
  get shown(): Signal<boolean> {
    return (this.shownSignal ??= computed(
      () => this.isSeen && !this.isHidden() && (this.parent?.shown() ?? true),
    ));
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

  /** Whether it only holds a value, or stands in something that does. */
  get isNeverShown(): boolean {
    const { original, parent } = this;
    const isUnseenPlace = holdsParts(original) && !shownParts(original).length;
    return original.template === FieldTemplate.Hidden || isUnseenPlace || !!parent?.isNeverShown;
  }

  /** Whether it begins later, but for what it is bound to. */
  get isAhead(): boolean {
    return this.isStepAhead || !!this.parent?.isAhead;
  }

  get parent(): FieldNode | undefined {
    return this.place?.parent;
  }

  /** Whether the user fills it in here; else it is only shown. */
  get hasInput(): boolean {
    const { place, original, workflow } = this;
    if (
      !this.isSeen ||
      !place?.scopeManager.hasInputs ||
      place.scopeManager.holdsPastAction ||
      place.parent?.hasInput === false
    )
      return false;
    return !isSection(original) || !workflow?.isSummary(original);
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

  set hidden(asked: boolean) {
    const hidden = asked || this.isHiddenForGood;
    if (hidden === this.hidden) return;
    this.isHidden.set(hidden);
    if (hidden) {
      this.hidings += 1;
      this.control?.disable();
    } else if (!this.control?.parent?.disabled) this.control?.enable();
    this.hiddenSubject?.next(hidden);
    if (!hidden) this.fillInside();
  }

  /** How often conditions have hidden it, or what it stands in. */
  get timesHidden(): number {
    return this.hidings + (this.parent?.timesHidden ?? 0);
  }

  /** Whatever its condition says later. */
  hideForGood(): void {
    this.isHiddenForGood = true;
    this.hidden = true;
  }

  /** Whether its answer is none, for what its own record holds. */
  get isLeftOut(): boolean {
    const { parent } = this;
    const isInside = parent?.place?.scopeManager === this.place?.scopeManager;
    return this.isRuledOut || (isInside && !!parent?.isLeftOut);
  }

  /** Whether this user may fill it in now, should it show. */
  get mayAnswer(): boolean {
    // Another state of the record starts the form anew.
    this.isAnswerable ??= this.workflow?.isOpen(this.original) ?? true;
    return this.isThere && this.isAnswerable;
  }

  get isOpen(): boolean {
    return this.mayAnswer && this.shown();
  }

  /** Whether a value that is bound to others is written, also for other roles, which would send it as it was. */
  get isComputed(): boolean {
    const { original, workflow } = this;
    return this.isThere && !this.isOut && (workflow?.isFollowing(original) ?? true);
  }

  start(): void {
    const { sourceConfig, showIf, autofill, bindTo, variations } = this.original;
    const hasRules = sourceConfig || showIf || autofill || bindTo || variations.length;
    if (hasRules || holdsParts(this.original)) this.rules?.start();
    this.items?.follow(this.answer.content);
  }

  judge(): void {
    if (this.rulesInjector) this.rules?.judge();
  }

  /** After a check that was refused. */
  locateMissing(): void {
    if (this.rulesInjector) this.rules?.place?.recordMissing();
    this.items?.all().forEach(({ scopeManager }) => scopeManager.fields.locateMissing());
  }

  end(): void {
    this.isGone = true;
    this.answer.end();
    this.parent?.children.delete(this);
    this.items?.end();
    this.rulesInjector?.destroy();
    this.ownUploads?.end();
  }

  present(field: RuntimeField): void {
    (this.fieldSignal ??= signal(field)).set(field);
  }

  offer(options: unknown[] | undefined): void {
    this.loadedOptions.set(options);
  }

  private get loadedOptions(): WritableSignal<unknown[] | undefined> {
    return (this.loadedSignal ??= signal(undefined));
  }

  private get isThere(): boolean {
    return !this.isGone && !this.place?.scopeManager.holdsPastAction;
  }

  /** As `isLeftOut`, also for the record around its own. */
  private get isOut(): boolean {
    return this.isRuledOut || !!this.parent?.isOut;
  }

  /** Automatic values wait until the field shows. */
  fillInside(): void {
    for (const child of this.children) {
      if (child.rulesInjector) child.rules?.fill();
      child.fillInside();
    }
  }
}
