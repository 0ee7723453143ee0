import { Component } from '@angular/core';
import { ReactiveFormsModule, Validators } from '@angular/forms';
import { Step } from '@library/foundation/stepper/step';
import { Stepper, StepperOrientation } from '@library/foundation/stepper/stepper';
import { KnControl } from '@library/controls/kn-control';

@Component({
  selector: 'kv-steps-exhibit',
  imports: [ReactiveFormsModule, Step, Stepper],
  template: `
    @for (orientation of orientations; track orientation) {
      <section>
        <h2>{{ orientation }}</h2>
        <kn-stepper class="wide" [orientation]="orientation">
          <kn-step label="Site"><p content>Where are you?</p></kn-step>
          <kn-step label="Workers" [control]="count">
            <label content>
              How many? <input type="number" [formControl]="count" />
              @if (count.showError) {
                <span>A number is needed</span>
              }
            </label>
            <button type="button" class="kn-button tertiary" actions (click)="count.setValue(1)">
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
  styles: `
    .wide {
      width: 100%;
    }
  `,
})
export class StepsExhibit {
  protected readonly orientations = Object.values(StepperOrientation);
  protected readonly count = new KnControl(Validators.required);
}
