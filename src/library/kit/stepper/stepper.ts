import {
  Component,
  ElementRef,
  Signal,
  afterNextRender,
  afterRenderEffect,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { Members } from '@library/foundation/members';
import type { Step } from './step';
import { StepLabel } from './step-label';
import { StepperScrollManager } from './stepper-scroll-manager';

export enum StepperOrientation {
  Horizontal = 'horizontal',
  Vertical = 'vertical',
}

/** Leads the user through its `kn-step` children, one at a time. */
@Component({
  selector: 'kn-stepper',
  imports: [StepLabel],
  template: `
    @if (showLabels() && !isVertical()) {
      <div class="labels">
        @for (step of steps(); track step) {
          @if (step.label()) {
            <kn-step-label [step]="step" (click)="navigateTo(step)" />
          }
        }
      </div>
    }
    <div class="steps"><ng-content /></div>
  `,
  styleUrl: './stepper.css',
})
export class Stepper {
  readonly hideComplete = input(false, { transform: booleanAttribute });
  readonly showLabels = input(true);
  readonly orientation = input(StepperOrientation.Horizontal);
  /** The key of the step to start on, in place of the first. */
  readonly startingStep = input<unknown>();
  /** Comes into view with every step; without one the page returns to where it was when the stepper appeared. */
  readonly scrollAnchor = input<HTMLElement | null>();

  readonly stepActivated = output<Step>();
  readonly stepDeactivated = output<Step>();
  readonly stepCompleted = output<Step>();
  readonly stepFailedValidation = output<Step>();
  readonly lastStepVisibleChange = output<boolean>();

  readonly members = new Members<Step>();
  readonly steps = this.members.list;
  readonly active: Signal<Step | undefined> = computed(() =>
    this.inPlaceOf(this.chosen() ?? this.start() ?? this.steps()[0]),
  );
  /** Whether no other step follows the active one; nothing without steps. */
  readonly lastStepVisible = computed(() => {
    const active = this.active();
    return active && !this.stepAfter(active);
  });
  readonly isVertical = computed(() => this.orientation() === StepperOrientation.Vertical);

  private readonly start: Signal<Step | undefined> = computed(() => {
    const key = this.startingStep() ?? undefined;
    return key === undefined ? undefined : this.steps().find((step) => step.key() === key);
  });
  /** Stays while it exists, whatever other steps come and go. */
  private readonly chosen = linkedSignal<readonly Step[], Step | undefined>({
    source: this.steps,
    computation: (steps, previous) => steps.find((step) => step === previous?.value),
  });

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private scroll?: StepperScrollManager;
  private announced?: Step;

  constructor() {
    afterNextRender(() => {
      if (!this.isVertical()) this.scroll = new StepperScrollManager(this.host, this.scrollAnchor());
    });
    afterRenderEffect(() => {
      const isLast = this.lastStepVisible();
      if (isLast !== undefined) this.lastStepVisibleChange.emit(isLast);
    });
    afterRenderEffect(() => {
      const step = this.active();
      untracked(() => step && step !== this.announced && this.announce(step));
    });
  }

  navigateTo(step: Step): void {
    const steps = this.steps();
    const index = steps.indexOf(step);
    const active = this.active();
    if (index < 0 || step === active || step.isHidden()) return;
    if (step.validate() && steps[index - 1]?.submitted() === false) return;
    if (active && index > steps.indexOf(active) && !active.check()) return;
    this.chosen.set(step);
  }

  navigateToByKey(key: unknown): void {
    this.scroll?.reset();
    const step = this.steps().find((other) => other.key() === key);
    if (step) this.navigateTo(step);
  }

  back(step: Step): void {
    const before = this.stepBefore(step);
    if (before) this.chosen.set(before);
  }

  completeStep(step: Step): void {
    const next = this.stepAfter(step);
    if (!next) return;
    this.stepCompleted.emit(step);
    this.chosen.set(next);
  }

  /** Hidden steps are passed over. */
  updateStepVisibility(step: Step, hidden: boolean): void {
    step.isHidden.set(hidden);
  }

  stepBefore(step: Step): Step | undefined {
    const steps = this.steps();
    return steps.slice(0, steps.indexOf(step)).findLast((other) => !other.isHidden());
  }

  stepAfter(step: Step): Step | undefined {
    const steps = this.steps();
    return steps.slice(steps.indexOf(step) + 1).find((other) => !other.isHidden());
  }

  /** A step that hides while the user stands on it would leave him before an empty page. */
  private inPlaceOf(step: Step | undefined): Step | undefined {
    return step?.isHidden() ? (this.stepAfter(step) ?? this.stepBefore(step) ?? step) : step;
  }

  private announce(step: Step): void {
    const before = this.announced;
    this.announced = step;
    // A step that comes late or shows again doesn't push the user off this one.
    if (this.start() || this.startingStep() == null) this.chosen.set(step);
    if (before) this.leave(before, step);
    this.stepActivated.emit(step);
  }

  private leave(before: Step, step: Step): void {
    if (this.steps().includes(before)) this.stepDeactivated.emit(before);
    const focused = document.activeElement;
    // The button that was pressed is gone.
    if (focused === document.body || before.element.contains(focused)) step.focus();
    this.scroll?.reset();
  }
}
