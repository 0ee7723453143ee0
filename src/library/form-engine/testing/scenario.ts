import { ApplicationRef, DestroyableInjector, Injector, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { Definition, Field, FieldType, FormData, generateUUID } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FormFunctions } from '@library/foundation/forms/form-functions';
import { KnControl } from '@library/controls/kn-control';
import { LinkedControl } from '@library/controls/linked-control';
import { DataLoader } from '@library/data/loaders/data-loader';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { markViewed } from '../containers/form-stepper/step-records';
import { RuntimeDefinitionAdapter } from '../definition/runtime-definition-adapter';
import { Answers } from '../field-node/answers';
import { FieldNode } from '../field-node/field-node';
import { RepeatItem } from '../field-node/repeat-items';
import { FormServiceProviders } from '../form/form-service-providers';
import { FormSettings } from '../form/form-settings';
import { startForm } from '../form/start-form';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { startScope } from '../scope/start-scope';
import { CompletedAction, completeAction } from '../workflow/complete-action';
import { mergeSaved } from '../workflow/merge-saved';
import { withoutAnswers } from '../workflow/without-answers';
import { WorkflowService, WorkflowStateChange } from '../workflow/workflow-service';

export interface ScenarioOptions {
  record?: FormData;
  /** Of the signed-in user; without them nobody is signed in. */
  roles?: string[];
  disabled?: boolean;
  print?: boolean;
  /** The user has not been at the steps yet. */
  areStepsAhead?: boolean;
  /** Answers for the data sources of all fields. */
  dataLoader?: Partial<DataLoader>;
  /** Beside the form. */
  providers?: Provider[];
}

const texts: Record<string, string> = {
  validator_value_required: 'Required, please complete',
  form_repeat_field_error_required: 'At least one item is required',
  action_retry: 'Retry',
};

const copyOf = (record: FormData): FormData => JSON.parse(JSON.stringify(record));

/** A form as a person would use it, without a page. A path names a field: `name`, or `visits[0].date`. */
export class Scenario {
  private dialog?: ScopeManager;

  private constructor(
    readonly definition: RuntimeDefinition,
    readonly injector: DestroyableInjector,
    private readonly options: ScenarioOptions,
  ) {}

  static async open(form: Definition | Field[], options: ScenarioOptions = {}): Promise<Scenario> {
    const { record, roles, print, dataLoader } = options;
    const received = Array.isArray(form) ? { identifier: 'visit', fields: form } : form;
    const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(received);
    const user = roles && { username: 'ann', roles };
    const application = Injector.create({
      parent: TestBed.inject(Injector),
      providers: [
        { provide: ContextProvider, useValue: { get: () => ({ user }) } },
        { provide: FormSettings, useValue: { print, dataLoaderFactory: { create: () => dataLoader } } },
        { provide: TranslateService, useValue: { instant: (key: string) => texts[key] ?? key } },
      ],
    });
    const injector = Injector.create({
      parent: application,
      providers: [...FormServiceProviders, ...(options.providers ?? [])],
    });
    const scenario = new Scenario(definition, injector, options);
    await scenario.start(FormFunctions.amendFormData(record, definition));
    return scenario;
  }

  /** A form of one section, which the action "Close" ends. */
  static openSection(fields: Field[], options?: ScenarioOptions): Promise<Scenario> {
    const transitions = [{ source: 'Start', target: 'Closed', action: 'Close' }];
    return Scenario.open([{ type: FieldType.Section, transitions, fields }], options);
  }

  /** Starts the form anew, as it does with the record that a save gives back. */
  async start(record: FormData, answers?: Answers): Promise<void> {
    startForm(this.injector, this.definition, record, this.options.disabled, answers);
    if (this.options.areStepsAhead) await this.settle();
    else await this.openSteps();
  }

  async openSteps(): Promise<void> {
    for (const { original } of this.scope.fields.all) {
      if (original.type === FieldType.Step) this.scope.fields.begin(original);
    }
    await this.settle();
  }

  /** Comes to a step. */
  async begin(step: string): Promise<void> {
    const { original } = this.field(step);
    markViewed(this.record, original);
    this.scope.fields.begin(original);
    await this.settle();
  }

  /** Has all rules act again, as those do that could not be asked. */
  async judge(): Promise<void> {
    this.scope.fields.judge();
    await this.settle();
  }

  /** Goes on with the record that a save gives back, as it comes from the platform. */
  async goOn(): Promise<void> {
    await this.start(copyOf(this.record), this.scope.answers);
  }

  /** Takes an action that leaves something to do. */
  async save(action: string, answers?: Scope): Promise<void> {
    const { record, answers: known } = (await this.complete(action, answers))!;
    await this.start(copyOf(mergeSaved(this.record, record, null, this.definition)), known);
  }

  /** Opens another day what was stored. */
  async reopen(): Promise<void> {
    await this.start(copyOf(this.record));
  }

  /** Leaves the page. */
  leave(): void {
    this.scope.fields.end();
  }

  get record(): FormData {
    return this.scope.scope;
  }

  /** What the user may do now. */
  get actions(): string[] {
    return this.workflow.actions.map(({ transition }) => transition.action);
  }

  isVisible(path: string): boolean {
    return !!this.find(path)?.shown();
  }

  isEnabled(path: string): boolean {
    return this.controlOf(path).enabled;
  }

  /** The message of the rule that the field breaks, shown or not. */
  errorOf(path: string): string | null {
    return this.controlOf(path).errors?.['message'] ?? null;
  }

  showsError(path: string): boolean {
    return this.field(path).error() !== null;
  }

  /** Fields that are not shown have one, too. */
  controlOf(path: string): LinkedControl {
    const field = this.definition.identifierFieldMap.get(path);
    const control = this.find(path)?.control ?? (field && this.scope.getControl(field));
    if (!control) throw new Error(`The form has no field '${path}'`);
    return control;
  }

  field(path: string): FieldNode {
    const field = this.find(path);
    if (!field) throw new Error(`The form does not ask for '${path}'`);
    return field;
  }

  labelOf(path: string): string | undefined {
    return this.field(path).field().label;
  }

  optionsOf(path: string): unknown[] {
    return this.field(path).options();
  }

  /** What a person types or picks. */
  enter(path: string, value: unknown): void {
    const node = this.field(path);
    const { control } = node;
    if (!node.shown() || node.disabled()) throw new Error(`'${path}' takes no answer now`);
    control?.markAsDirty();
    control?.markAsTouched();
    node.answer.give(value);
    if (control instanceof KnControl) control.setValue(value);
    else control?.updateValueAndValidity();
  }

  async answer(path: string, value: unknown): Promise<void> {
    this.enter(path, value);
    await this.settle();
  }

  /** Adds an item to a repeat. */
  async add(path: string, item: Scope = {}): Promise<void> {
    const { content } = this.field(path).answer;
    const items = Array.isArray(content) ? content : [];
    await this.answer(path, [...items, { _id: generateUUID(), ...item }]);
  }

  async remove(path: string, index: number): Promise<void> {
    await this.answer(path, (this.field(path).answer.content as unknown[]).toSpliced(index, 1));
  }

  /** Gives the record to store, or nothing when the action is refused; `answers` go to what it asks for. */
  async take(action: string, answers?: Scope): Promise<FormData | undefined> {
    return (await this.complete(action, answers))?.record;
  }

  private async complete(action: string, answers: Scope = {}): Promise<CompletedAction | undefined> {
    const offered = this.workflow.actions.find(({ transition }) => transition.action === action);
    if (!offered) throw new Error(`The form offers [${this.actions}], not '${action}'`);
    const changes: WorkflowStateChange[] = [];
    const subscription = this.workflow.stateChange.subscribe((change) => changes.push(change));
    this.workflow.trigger(offered);
    subscription.unsubscribe();
    const [change] = changes;
    if (change?.actionGroup) return this.ask(change, answers);
    return change && { record: change.formData, answers: this.scope.answers };
  }

  /** Lets everything happen that follows from a change. */
  async settle(): Promise<void> {
    for (let round = 0; round < 3; round++) {
      await new Promise((resolve) => setTimeout(resolve));
      await TestBed.inject(ApplicationRef).whenStable();
    }
  }

  private get workflow(): WorkflowService {
    return this.injector.get(WorkflowService);
  }

  private get scope(): ScopeManager {
    return this.injector.get(ScopeManager);
  }

  private find(path: string): FieldNode | undefined {
    const [name = '', ...steps] = path.match(/[^.[\]]+/g) ?? [];
    const inScope = (scope: ScopeManager, name: string): FieldNode | undefined => {
      const questions = scope.fields.all.filter(({ original }) => original.identifier === name);
      return questions.find((each) => each.shown()) ?? questions[0];
    };
    let node = (this.dialog && inScope(this.dialog, name)) ?? inScope(this.scope, name);
    for (let index = 0; node && index < steps.length; index += 2) {
      const item: RepeatItem | undefined = node.items?.all()[Number(steps[index])];
      node = item && inScope(item.scopeManager, steps[index + 1]);
    }
    return node;
  }

  /** Fills in and confirms the dialog of an action that asks for answers. */
  private async ask(change: WorkflowStateChange, answers: Scope): Promise<CompletedAction | undefined> {
    const injector = Injector.create({ providers: [ScopeManager], parent: this.injector });
    const group = change.actionGroup!;
    const record = withoutAnswers(change.formData, group);
    this.dialog = startScope(injector, group, record);
    await this.settle();
    for (const [name, value] of Object.entries(answers)) if (this.find(name)) await this.answer(name, value);
    const { valid } = this.dialog.control;
    this.dialog = undefined;
    injector.destroy();
    return valid ? completeAction(this.injector, this.definition, record, group) : undefined;
  }
}
