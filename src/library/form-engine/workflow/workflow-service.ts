import { OnDestroy, Service, inject, signal } from '@angular/core';
import { FieldType, FormData, FormStyle } from '@sdk';
import { Subject } from 'rxjs';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { ValidationMode } from '@library/foundation/forms/validation-mode';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { LinkedControl } from '@library/controls/linked-control';
import { RuntimeDefinition, RuntimeField, RuntimeTransition } from '@library/data/runtime-definition';
import { SettlingQueue } from '../behaviours/settling-queue';
import { DrawingQueue } from '../drawing/drawing-queue';
import { FormDebugger } from '../debugger/form-debugger';
import { FormService } from '../form/form-service';
import { FormSettings } from '../form/form-settings';
import { signedInUser, userRoles } from '../form/user-roles';
import { ScopeManager } from '../scope/scope-manager';
import { validateTree } from '../scope/validation-passes';
import { createNextFormData } from './next-form-data';
import { isSection, pastSections, sectionOf } from './sections';
import { StaticTransition } from './static-transition';
import { WorkflowAction, mergeActions } from './workflow-action';

export type WorkflowMode = 'default' | 'stepper';
export type ActionPosition = 'default' | 'floating';

export interface WorkflowStateChange extends WorkflowAction {
  /** The record to store, once the action group, if there is one, is filled in. */
  formData: FormData;
}

/** Moves a record from state to state: which sections are open, what the user may do, what is to be stored then. */
@Service({ autoProvided: false })
export class WorkflowService implements OnDestroy {
  private readonly scopeManager = inject(ScopeManager);
  private readonly expressionParser = inject(ExpressionParser);
  private readonly formService = inject(FormService);
  private readonly contextProvider = inject(ContextProvider);
  private readonly settings = inject(FormSettings);
  private readonly formDebugger = inject(FormDebugger, { optional: true });
  private readonly queue = inject(SettlingQueue);
  private readonly drawing = inject(DrawingQueue);

  private readonly visibleActions = signal<WorkflowAction[]>([]);
  private runtimeDefinition?: RuntimeDefinition;
  private formData?: FormData;
  private visibleSections = new Set<RuntimeField>();
  /** Those that the user may fill in. */
  private openSections = new Set<RuntimeField>();
  private staticTransitions: StaticTransition[] = [];
  private readonly unfinishedSteppers = new Set<object>();
  private position: ActionPosition = 'default';

  /** Fires after each check of the form for an action, with its outcome. */
  readonly transitionRequested = new Subject<boolean>();
  readonly stateChange = new Subject<WorkflowStateChange>();
  /** Fires with the record each time that the form has started on one. */
  readonly updated = new Subject<FormData>();

  get definition(): RuntimeDefinition | undefined {
    return this.runtimeDefinition;
  }

  get actions(): WorkflowAction[] {
    return this.visibleActions();
  }

  get isWorkflowEnabled(): boolean {
    return this.formDebugger?.enableWorkflow ?? true;
  }

  /** While a stepper has steps to go, only actions that are always visible are offered. */
  get workflowMode(): WorkflowMode {
    return this.unfinishedSteppers.size ? 'stepper' : 'default';
  }

  /** A stage may have several steppers. */
  setUnfinished(stepper: object, isUnfinished: boolean): void {
    const mode = this.workflowMode;
    if (isUnfinished) this.unfinishedSteppers.add(stepper);
    else this.unfinishedSteppers.delete(stepper);
    if (mode !== this.workflowMode) this.updateVisibleActions();
  }

  /** The same holds while the bar of actions floats. */
  get actionPosition(): ActionPosition {
    return this.position;
  }

  set actionPosition(position: ActionPosition) {
    if (position === this.position) return;
    this.position = position;
    this.updateVisibleActions();
  }

  init(definition: RuntimeDefinition, formData: FormData): void {
    this.runtimeDefinition = definition;
    this.formData = formData;
    this.openSections = new Set(this.getActiveSections());
    const sections = definition.fields.filter(isSection);
    const closed = sections.filter((section) => !this.openSections.has(section));
    this.visibleSections = new Set([...this.openSections, ...pastSections(sections, formData)]);
    if (this.isWorkflowEnabled) closed.forEach((section) => this.scopeManager.getControl(section)?.disable());
    this.updateStaticTransitions();
    this.updateVisibleActions();
    this.updated.next(formData);
  }

  ngOnDestroy(): void {
    this.staticTransitions.forEach((transition) => transition.release());
  }

  /** Whether a container shows the field. */
  isVisible(field: RuntimeField): boolean {
    if (isSection(field) && this.isWorkflowEnabled) return this.visibleSections.has(field);
    return this.formService.isGranted(field);
  }

  /** Whether the field's section belongs to the state of the record, whoever the user is. */
  isActive(field: RuntimeField): boolean {
    if (this.settings.print || this.formService.disabled) return false;
    const section = this.isWorkflowEnabled ? sectionOf(field) : undefined;
    return !section || section.transitions.some(({ source }) => source === this.formData?._state);
  }

  /** Whether this user may answer the field now. */
  isOpen(field: RuntimeField): boolean {
    const section = this.isWorkflowEnabled ? sectionOf(field) : undefined;
    const isOpen = this.isActive(field) && (!section || this.openSections.has(section));
    return isOpen && this.formService.checkFieldAndParentGranted(field);
  }

  /**
   * Whether a value that follows from others is kept right in the field: also where another role fills it in, or it
   * would be sent as it was. In a form that this user only reads everything stays as it is stored.
   */
  isFollowing(field: RuntimeField): boolean {
    return this.isOpen(field) || (this.isActive(field) && this.openSections.size > 0);
  }

  /** Whether a section that the user cannot fill in now reads as a summary. */
  isSummary(section: RuntimeField): boolean {
    const isOpen = this.isActive(section) && this.formService.isGranted(section);
    return this.formService.style === FormStyle.Summary && !isOpen;
  }

  /** Without a transition the whole form is checked by all its rules. */
  validate(transition?: RuntimeTransition, sections: readonly RuntimeField[] = []): boolean {
    const state = this.formData?._state;
    if (transition && transition.source !== state) {
      const mismatch = `transition source '${transition.source}' doesn't match FormData._state ${state}`;
      console.warn(`WorkflowService.validate: ${mismatch}`);
      return false;
    }
    // A carousel with pages for others alone is satisfied once it is drawn.
    this.drawing.finish();
    this.queue.settle();
    const controls: LinkedControl[] = sections.length ? [] : [this.scopeManager.control];
    for (const section of sections) {
      const control = this.scopeManager.getControl(section);
      if (!control) {
        console.warn('Control not found for Section', section.label);
        return false;
      }
      controls.push(control);
    }
    const isValid = () => !controls.filter((control) => !this.isValid(control, transition)).length;
    let mayGoOn = isValid();
    while (!mayGoOn && this.scopeManager.fields.openInvalidStep()) {
      this.queue.settle();
      mayGoOn = isValid();
    }
    this.transitionRequested.next(mayGoOn);
    if (!mayGoOn) this.scopeManager.fields.locateMissing();
    return mayGoOn;
  }

  /** Answers whether the action was taken. */
  trigger(action: WorkflowAction): boolean {
    if (!this.formData) throw new Error('WorkflowService: action triggered without service initialized');
    // What is computed may have to be looked up first.
    this.queue.settle();
    if (this.formService.disabled || this.formService.inProgress) return false;
    if (!this.validate(action.transition, this.getActiveSections())) return false;
    const user = signedInUser(this.contextProvider);
    const formData = createNextFormData(this.formData, action.transition, user);
    this.stateChange.next({ ...action, formData });
    return true;
  }

  private isValid(control: LinkedControl, transition: RuntimeTransition | undefined): boolean {
    const hasOwnMode = (this.formDebugger?.validation ?? ValidationMode.On) !== ValidationMode.On;
    return transition?.validate === false && !hasOwnMode
      ? this.scopeManager.validateExcludingRequired(control)
      : validateTree(control);
  }

  /** The sections from which the user can move the record on. */
  private getActiveSections(): RuntimeField[] {
    const roles = userRoles(this.contextProvider);
    const sections = this.definition?.fields.filter(isSection) ?? [];
    return sections.filter(
      (section) => this.formService.isGranted(section) && this.getOpenTransitions(section, roles).length,
    );
  }

  private getOpenTransitions({ transitions }: RuntimeField, userRoles: string[]): RuntimeTransition[] {
    return transitions.filter(
      ({ source, roles }) =>
        source === this.formData?._state && RoleFunctions.areRolesMatching(userRoles, roles),
    );
  }

  private updateStaticTransitions(): void {
    const roles = userRoles(this.contextProvider);
    this.staticTransitions.forEach((transition) => transition.release());
    this.staticTransitions = this.getActiveSections()
      .flatMap((section) => this.getOpenTransitions(section, roles))
      .map(
        (transition) =>
          new StaticTransition(transition, this.expressionParser, this.scopeManager, () =>
            this.updateVisibleActions(),
          ),
      );
  }

  private updateVisibleActions(): void {
    const isOff = !this.isWorkflowEnabled || this.settings.print;
    const offersAll = this.workflowMode === 'default' && this.position === 'default';
    const transitions = this.staticTransitions
      .filter(({ isVisible, transition }) => isVisible && (offersAll || transition.hasPersistentVisibility))
      .map(({ transition }) => ({ transition, actionGroup: this.getActionGroup(transition) }));
    this.visibleActions.set(isOff ? [] : mergeActions(transitions));
  }

  private getActionGroup({ parent, action }: RuntimeTransition): RuntimeField | undefined {
    return parent.fields.find(
      (field) =>
        field.type === FieldType.ActionGroup && field.showOn === action && this.formService.isGranted(field),
    );
  }
}
