import { Component, ElementRef, computed, inject, input, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '../icon/icon';
import type { StepControl } from './step-control';
import { StepLabel } from './step-label';
import { Stepper } from './stepper';

/** One step of a `kn-stepper`: its content (`content`), and the buttons that lead on, with others (`actions`). */
@Component({
  selector: 'kn-step',
  imports: [Icon, StepLabel, TranslatePipe],
  templateUrl: './step.html',
  styleUrl: './step.css',
  host: {
    '[class.vertical]': 'stepper.isVertical()',
    '[class.active]': 'isActive()',
    '[class.passed]': 'isPassed()',
  },
})
export class Step {
  /** Known by its identity. */
  readonly key = input<unknown>();
  readonly label = input<string>();
  /** Must be valid before the user moves on. */
  readonly control = input<StepControl | null>();
  readonly nextLabel = input<string>();
  readonly backLabel = input<string>();
  readonly completeLabel = input<string>();
  readonly showNext = input(true);
  readonly showCancel = input(true);
  /** Opens only after the step before it was submitted. */
  readonly validate = input(false);

  readonly element: HTMLElement = inject(ElementRef).nativeElement;
  readonly submitted = signal(false);
  readonly isHidden = signal(false);
  readonly index = computed(() => this.stepper.steps().indexOf(this));
  readonly isActive = computed(() => this.stepper.active() === this);
  readonly isValid = computed(() => {
    const control = this.control();
    control?.revision();
    return !control?.invalid;
  });

  protected readonly stepper = inject(Stepper);
  protected readonly isPassed = computed(() => this.index() < (this.stepper.active()?.index() ?? 0));
  protected readonly keys = SharedTermsTK;
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');

  constructor() {
    this.stepper.members.join(this);
  }

  focus(): void {
    this.body().nativeElement.focus({ preventScroll: true });
  }

  activate(): void {
    this.stepper.navigateTo(this);
  }

  back(): void {
    this.stepper.back(this);
  }

  complete(): void {
    this.submitted.set(true);
    if (this.check()) this.stepper.completeStep(this);
    else this.stepper.stepFailedValidation.emit(this);
  }

  /** Shows the errors of the step, and answers whether it has none. */
  check(): boolean {
    const control = this.control();
    control?.setSubmitted();
    return !control?.invalid;
  }
}
