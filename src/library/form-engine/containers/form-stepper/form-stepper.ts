import {
  Component,
  DestroyRef,
  Injector,
  OnInit,
  afterNextRender,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Step } from '@library/kit/stepper/step';
import { Stepper } from '@library/kit/stepper/stepper';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldHost } from '../../field-host/field-host';
import { NavigationService } from '../../navigation/form-navigation-service';
import { ScopeManager } from '../../scope/scope-manager';
import { findShownError } from '../../scope/validation-passes';
import { WorkflowService } from '../../workflow/workflow-service';
import { FieldContainer } from '../field-container';
import { Section } from '../section/section';
import { collectSteps, lastViewedStep, markCompleted, markViewed, stepRecord } from './step-records';

/** Leads the user through part of a section, one step after another. */
@Component({
  selector: 'kn-form-stepper',
  imports: [FieldHost, Stepper],
  template: `
    <kn-stepper
      hideComplete
      [showLabels]="false"
      [startingStep]="startingStep"
      [scrollAnchor]="section?.element"
      (stepActivated)="onActivated(stepOf($event))"
      (stepDeactivated)="onDeactivated(stepOf($event))"
      (stepCompleted)="completeIfValid(stepOf($event))"
      (stepFailedValidation)="navigation?.setError(stepOf($event), true)"
      (lastStepVisibleChange)="isLastStep.set($event)"
    >
      @for (step of steps; track step) {
        <kn-field [field]="step" [scope]="scope" />
      }
    </kn-stepper>
  `,
})
export class FormStepper extends FieldContainer implements OnInit {
  protected readonly section = inject(Section, { optional: true });
  private readonly injector = inject(Injector);
  private readonly workflow = inject(WorkflowService);
  private readonly scopeManager = inject(ScopeManager);
  private readonly stepper = viewChild.required(Stepper);
  private readonly untilDestroyed = takeUntilDestroyed<unknown>(inject(DestroyRef));
  /** Without a list of the form's parts there is nothing to mark. */
  protected readonly navigation = this.formService.definitionSettings.isNavigationEnabled
    ? inject(NavigationService)
    : undefined;

  protected steps: RuntimeField[] = [];
  protected startingStep?: RuntimeField;
  private activeStep?: RuntimeField;
  protected readonly isLastStep = signal(true);

  constructor() {
    super();
    // Before the last step only those actions are offered that are always at hand.
    effect(() => this.workflow.setUnfinished(this, this.node.shown() && !this.isLastStep()));
    inject(DestroyRef).onDestroy(() => this.workflow.setUnfinished(this, false));
    // The inputs of the steps have their values by then.
    afterNextRender(() => this.markCompletedSteps());
  }

  ngOnInit(): void {
    const { field, scope, navigation, workflow } = this;
    this.steps = collectSteps(field, (step) => workflow.isVisible(step));
    this.startingStep = lastViewedStep(scope, this.steps);
    new Set(this.steps.map((step) => step.parent!)).forEach((stepper) => navigation?.register(stepper));
    const unseen = this.steps.slice(1).filter((step) => !stepRecord(scope, step));
    if (field.isRequired) unseen.forEach((step) => navigation?.setDisabled(step, true));
    navigation?.onNavigation.pipe(this.untilDestroyed).subscribe((target) => {
      if (this.steps.includes(target as RuntimeField)) this.goTo(target);
    });
    workflow.transitionRequested.pipe(this.untilDestroyed).subscribe((mayGoOn) => {
      if (this.activeStep) this.completeIfValid(this.activeStep);
      // What an earlier action was refused for may wait.
      if (!mayGoOn) this.openInvalidStep();
    });
  }

  protected stepOf(step: Step): RuntimeField {
    const field = step.key() as RuntimeField | undefined;
    if (!field) throw new Error('FormStepperComponent: step component must have key defined');
    return field;
  }

  protected onActivated(step: RuntimeField): void {
    // A record that is only opened again stays as it is: it says already that the user was here last.
    const isResumed = !this.activeStep && step === this.startingStep;
    if (!isResumed) markViewed(this.scope, step);
    this.activeStep = step;
    this.navigation?.setActive(step, true);
  }

  protected onDeactivated(step: RuntimeField): void {
    const isValid = this.isValid(step);
    if (step.parent?.isRequired && !isValid) return;
    this.navigation?.setSuccess(step, isValid);
    markCompleted(this.scope, step);
  }

  protected completeIfValid(step: RuntimeField): void {
    if (!this.isValid(step)) return;
    this.navigation?.setSuccess(step, true);
    markCompleted(this.scope, step);
  }

  private goTo(target: unknown): void {
    this.stepper().navigateToByKey(target);
    // The list marks what was picked; a step that can't be opened yet leaves the user where he is.
    const arrive = () => {
      if (this.activeStep) this.navigation?.setActive(this.activeStep, true);
      this.stepper().active()?.focus();
    };
    afterNextRender(arrive, { injector: this.injector });
  }

  /** What holds up an action may stand in a step that is out of sight. */
  private openInvalidStep(): void {
    const invalid = this.steps.filter((step) => {
      const control = this.scopeManager.getControl(step);
      return control && findShownError(control);
    });
    if (!invalid.length || invalid.includes(this.activeStep!)) return;
    const stepper = this.stepper();
    // The action has submitted the steps before it as well.
    for (const step of stepper.steps()) {
      if (step.key() === invalid[0]) break;
      step.submitted.set(true);
    }
    stepper.navigateToByKey(invalid[0]);
  }

  private markCompletedSteps(): void {
    const completed = this.steps.filter((step) => stepRecord(this.scope, step)?._lastCompletedAt);
    for (const step of completed.filter((each) => this.isValid(each))) {
      this.navigation?.setSuccess(step, true);
      // The next one may be picked in the list again.
      const drawn = this.stepper()
        .steps()
        .find((each) => each.key() === step);
      drawn?.submitted.set(true);
    }
  }

  private isValid(step: RuntimeField): boolean {
    return !!this.scopeManager.getControl(step)?.valid;
  }
}
