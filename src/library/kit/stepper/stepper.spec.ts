/*
 * Drives a real stepper in the browser through its buttons and its public methods. TestHost turns
 * every output into a line of text in one shared list, so the tests can check the order of events
 * across outputs. The helper show() builds the host, lets a test prepare it before the first
 * settling, and returns shortcuts; told() empties the list, so each expectation covers only what
 * happened since the last one.
 */
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Step } from './step';
import { StepControl } from './step-control';
import { Stepper, StepperOrientation } from './stepper';

/**
 * Nothing raises the revision here, so a change of valid doesn't make a step recompute its
 * isValid. Step.check() reads invalid directly and sees the change at once.
 */
class TestControl implements StepControl {
  readonly revision = signal(0);
  valid = false;
  submitted = false;

  get invalid() {
    return !this.valid;
  }

  setSubmitted() {
    this.submitted = true;
  }
}

@Component({
  selector: 'kn-test-host',
  imports: [Step, Stepper],
  template: `
    <div class="kn-scrolls" style="height: 300px" #page>
      <div style="height: 100px"></div>
      <kn-stepper
        [orientation]="orientation()"
        [startingStep]="startingStep()"
        (stepActivated)="report('on', $event)"
        (stepDeactivated)="report('off', $event)"
        (stepCompleted)="report('completed', $event)"
        (stepFailedValidation)="report('failed', $event)"
        (lastStepVisibleChange)="reports.push($event ? 'last' : 'not last')"
      >
        @for (key of keys(); track key) {
          <kn-step
            [key]="key"
            [label]="'Step ' + key"
            [control]="key === 'A' ? control : null"
            [validate]="key === validated()"
          >
            <p content style="height: 500px">Content {{ key }}</p>
          </kn-step>
        }
      </kn-stepper>
    </div>
  `,
})
class TestHost {
  readonly keys = signal(['A', 'B', 'C']);
  readonly orientation = signal(StepperOrientation.Horizontal);
  readonly startingStep = signal<string | undefined>(undefined);
  readonly validated = signal('');
  readonly control = new TestControl();
  readonly stepper = viewChild.required(Stepper);
  reports: string[] = [];

  protected report(event: string, step: Step) {
    this.reports.push(`${event} ${step.key()}`);
  }
}

describe('kn-stepper', () => {
  async function show(prepare: (host: TestHost) => void = () => undefined) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(TestHost);
    const host = fixture.componentInstance;
    // Valid by default, so that only tests which say otherwise are held on step A. The other steps
    // have no control and count as valid.
    host.control.valid = true;
    prepare(host);
    await fixture.whenStable();
    const stepper = host.stepper();
    const hide = (key: string, hidden = true) =>
      stepper.updateStepVisibility(
        stepper.steps().find((step) => step.key() === key)!,
        hidden,
      );
    const active = () => stepper.active()?.key();
    /** What was told since the last call. */
    const told = async () => {
      await fixture.whenStable();
      return host.reports.splice(0);
    };
    return { fixture, host, stepper, hide, active, told };
  }

  // The name may match anywhere in the label, since a step's button also contains its badge, as in
  // "2 Step B". Without translations the keys themselves serve as the texts of the other buttons.
  const press = (name: string) => page.getByRole('button', { name: new RegExp(name) }).click();
  const next = () => press(SharedTermsTK.ActionNext);
  const back = () => press(SharedTermsTK.ActionBack);

  it('leads through its steps and tells of each', async () => {
    const { told } = await show();
    expect(await told()).toEqual(['not last', 'on A']);
    await next();
    expect(await told()).toEqual(['completed A', 'off A', 'on B']);
    await next();
    // Completion is emitted at once, the rest after rendering: first whether the step is the last,
    // then the step left, then the step entered. Moving from A to B says nothing about the last
    // step, because that answer stays false.
    expect(await told()).toEqual(['completed B', 'last', 'off B', 'on C']);
    await press(SharedTermsTK.ActionComplete);
    // No step follows C, so completeStep returns before it emits anything.
    expect(await told()).toEqual([]);
    await back();
    expect(await told()).toEqual(['not last', 'off C', 'on B']);
  });

  it('holds the user on a step with errors', async () => {
    const { host, stepper, active, told } = await show((host) => (host.control.valid = false));
    await told();
    await press('Step C');
    // Moving forward by label runs check(), which marks the control as submitted but not the step.
    // Only the next button marks the step too, and that brings the "!" into its badge.
    expect([active(), host.control.submitted]).toEqual(['A', true]);
    await next();
    expect(await told()).toEqual(['failed A']);
    await expect.element(page.getByRole('button', { name: '! Step A' })).toBeVisible();
    host.control.valid = true;
    stepper.navigateToByKey('C');
    expect(active()).toBe('C');
  });

  it('opens a step that demands it only after the one before', async () => {
    const { active } = await show((host) => host.validated.set('B'));
    await press('Step B');
    expect(active()).toBe('A');
    await next();
    // Going back is never checked. A was submitted by the next button, so B now opens from its
    // label.
    await press('Step A');
    await press('Step B');
    expect(active()).toBe('B');
  });

  it('passes over hidden steps', async () => {
    const { hide, active, told } = await show();
    hide('B');
    await told();
    await next();
    expect(active()).toBe('C');
    await back();
    expect(active()).toBe('A');
    hide('C');
    // With B and C hidden, nothing follows A. The label of C can still be pressed, but navigateTo
    // ignores hidden steps.
    expect((await told()).at(-1)).toBe('last');
    await press('Step C');
    expect(active()).toBe('A');
  });

  it('leads on when the active step hides, and not back when it shows again', async () => {
    const { hide, active, told } = await show();
    // B stands in for the hidden A and becomes the chosen step once it is announced. That is why A
    // doesn't take over again when it reappears.
    hide('A');
    expect(await told()).toContain('on B');
    await expect
      .element(page.getByRole('button', { name: SharedTermsTK.ActionBack }))
      .not.toBeInTheDocument();
    hide('A', false);
    await told();
    expect(active()).toBe('B');
  });

  it('starts on a given step, and keeps the user there whatever comes and goes', async () => {
    const { fixture, host, stepper, active, told } = await show((host) => host.startingStep.set('B'));
    expect(await told()).toEqual(['not last', 'on B']);
    host.keys.set(['0', 'B', 'C']);
    // B is the same instance before and after, so neither the active step nor the answer about the
    // last one changes, and nothing is emitted.
    expect(await told()).toEqual([]);
    expect([active(), stepper.steps().map((step) => step.key())]).toEqual(['B', ['0', 'B', 'C']]);
    // With B gone, neither the chosen nor the starting step can be found, so the first of the list
    // takes over.
    host.keys.set(['0', 'C']);
    await fixture.whenStable();
    expect(active()).toBe('0');
  });

  it('returns the page to where it was, and the keyboard into the new step', async () => {
    const { fixture, stepper, active } = await show();
    const scrolled: Element = fixture.nativeElement.firstElementChild;
    scrolled.scrollTop = 300;
    await next();
    await expect.poll(() => scrolled.scrollTop).toBe(0);
    expect(stepper.active()!.element.contains(document.activeElement)).toBe(true);
    scrolled.scrollTop = 300;
    // The page scrolls back before the key is looked up, so an unknown key still resets the
    // position and leaves B active.
    stepper.navigateToByKey('nowhere');
    expect([active(), scrolled.scrollTop]).toEqual(['B', 0]);
  });

  it('opens steps under each other', async () => {
    // The stepper draws no row of labels when vertical; the button pressed here belongs to the
    // step itself.
    await show((host) => host.orientation.set(StepperOrientation.Vertical));
    await press('Step B');
    await expect.element(page.getByText('Content B')).toBeVisible();
    await expect.element(page.getByText('Content A')).not.toBeVisible();
  });
});
