/*
 * Shows one step inside the surrounding Stepper, under the headings of the steppers it belongs to.
 * Its field list is left out until `isViewed` turns true, which is also when the ScopeManager is
 * told to begin the step's fields. After the view exists, each change of the node's hidden state
 * is passed on to the Stepper.
 */
import {
  AfterViewInit,
  Component,
  DestroyRef,
  OnInit,
  effect,
  inject,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FieldType } from '@sdk';
import { Help } from '@library/kit/help/help';
import { Step } from '@library/kit/stepper/step';
import { Stepper } from '@library/kit/stepper/stepper';
import { ErrorMessage } from '@library/controls/error/error-message';
import { RuntimeField } from '@library/data/runtime-definition';
import { NavigationEntry } from '../../navigation/navigation-entry';
import { ScopeManager } from '../../scope/scope-manager';
import { FieldContainer } from '../field-container';
import { FieldList } from '../field-list/field-list';
import { wasViewed } from './step-records';

/** One step of a form. Its fields begin to live when the user first comes to it. */
@Component({
  selector: 'kn-form-step',
  imports: [ErrorMessage, FieldList, Help, Step],
  template: `
    <kn-step
      [key]="node.original"
      [control]="field.parent?.isRequired ? control : null"
      [validate]="!!field.parent?.isRequired"
    >
      <div content>
        @for (heading of [...steppers, field]; track $index) {
          <header [class.outer]="!$last">
            <h3>{{ heading.label }}</h3>
            @if (heading.help) {
              <kn-help icon="infoSolid" [about]="heading.label" [content]="heading.help" />
            }
          </header>
        }
        @if (message(); as text) {
          <div [knErrorMessage]="text"></div>
        }
        @if (isViewed()) {
          <kn-field-list [fields]="fields" [scope]="scope" />
        }
      </div>
    </kn-step>
  `,
  styleUrl: './form-step.css',
})
export class FormStep extends FieldContainer implements OnInit, AfterViewInit {
  private readonly stepper = inject(Stepper);
  private readonly step = viewChild.required(Step);
  private readonly navigationEntry = new NavigationEntry();
  /**
   * Built here because `inject` needs an injection context, which `ngAfterViewInit` no longer has.
   */
  private readonly untilDestroyed = takeUntilDestroyed<boolean>(inject(DestroyRef));

  protected fields: RuntimeField[] = [];
  /** Those around the step. */
  protected steppers: RuntimeField[] = [];
  /**
   * Once true it stays true. On the first run there is no previous value, so the record decides: a
   * step viewed in an earlier session starts as true, a new one as false. After the user opens the
   * new one and leaves it, `isActive` is false again but the previous true is kept, so its fields
   * aren't removed.
   */
  protected readonly isViewed = linkedSignal<boolean, boolean>({
    source: () => this.step().isActive(),
    computation: (isActive, previous) => isActive || (previous?.value ?? wasViewed(this.scope, this.field)),
  });

  constructor() {
    super();
    const scopeManager = inject(ScopeManager);
    // All at once, however long it takes to draw them.
    effect(() => {
      // Signals read inside `begin` must not become dependencies, or their changes would run this
      // effect again.
      if (this.isViewed()) untracked(() => scopeManager.fields.begin(this.field));
    });
  }

  ngOnInit(): void {
    const { field, formService } = this;
    // The identifier is the key under which the scope keeps the step's record.
    if (!field.identifier) throw new Error('FormStepComponent: step fields must have an identifier');
    this.fields = field.fields.filter((child) => formService.isGranted(child));
    const { parent: stepper } = field;
    // For a step in stepper B, itself in stepper A, the headings are A, B and the step. If B
    // stands in a section instead, they are B and the step. Steppers further out than A aren't
    // named.
    const outer = stepper?.parent?.type === FieldType.Stepper ? stepper.parent : undefined;
    this.steppers = [outer, stepper].filter((heading) => heading !== undefined);
    if (formService.definitionSettings.isNavigationEnabled) this.navigationEntry.join(field, this.control);
  }

  ngAfterViewInit(): void {
    const follow = (isHidden: boolean) => this.stepper.updateStepVisibility(this.step(), isHidden);
    // The present state is passed on by hand, and the subscription covers what changes later. Both
    // need the `step` view child, hence this hook.
    follow(this.node.hidden);
    this.node.hiddenChanges.pipe(this.untilDestroyed).subscribe(follow);
  }
}
