/*
 * Shows a stepper in each orientation, with the same four steps. The step about workers and the
 * number field inside it hold one control, so the step can follow what is entered there, and the
 * button fills in 1 through that control too.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Step } from '@library/kit/stepper/step';
import { Stepper, StepperOrientation } from '@library/kit/stepper/stepper';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { NumberInput } from '@library/inputs/number/number-input';

@Component({
  selector: 'kv-steps-exhibit',
  imports: [NumberInput, Step, Stepper],
  template: `
    @for (stepper of steppers; track stepper) {
      <section>
        <h2>{{ stepper.orientation }}</h2>
        <kn-stepper class="wide" [orientation]="stepper.orientation">
          <kn-step label="Site"><p content>Where are you?</p></kn-step>
          <kn-step label="Workers" [control]="stepper.count">
            <kn-number content label="How many?" [control]="stepper.count" />
            <button type="button" class="kn-button tertiary" actions (click)="stepper.count.setValue(1)">
              Only me
            </button>
          </kn-step>
          <kn-step label="Weather"><p content>How is the weather?</p></kn-step>
          <kn-step label="Signature"><p content>Sign here</p></kn-step>
        </kn-stepper>
      </section>
    }
  `,
  styleUrl: './exhibit.css',
  styles: '.wide { width: 100% }',
})
export class StepsExhibit {
  /**
   * A further orientation in the enum gets its section without a change here. Each entry has a
   * control of its own, so a number given in one stepper leaves the others alone.
   */
  protected readonly steppers = Object.values(StepperOrientation).map((orientation) => ({
    orientation,
    count: new KnControl(ValidatorFunctions.required('A number is needed')),
  }));
}
