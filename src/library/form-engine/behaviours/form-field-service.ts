import { Injector, OnDestroy, Service, inject, runInInjectionContext } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { AstNode, DataSeed, FieldType, isAbortError, isDataSeed } from '@sdk';
import { LatestTask } from '@library/foundation/latest-task';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { LinkedControl } from '@library/controls/linked-control';
import { SourceConfig } from '@library/data/sources/source-config';
import { FormService } from '../form/form-service';
import { FormSettings } from '../form/form-settings';
import { ControlListeners } from '../scope/control-listeners';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { WorkflowService } from '../workflow/workflow-service';
import { clearAnswers } from './clear-answers';
import { FieldAutofillManager } from './field-autofill-manager';
import { FieldBindToManager } from './field-bind-to-manager';
import { FieldDataSourceManager } from './field-data-source-manager';
import { FieldVariationManager } from './field-variation-manager';
import { FieldWarning } from './field-warning';
import { HostedField } from './hosted-field';
import { RecordGate } from './record-gate';
import { ComputedField, SettlingQueue } from './settling-queue';
import { ShowIfManager } from './show-if-manager';

const optionTypes = [FieldType.Choice, FieldType.MultiChoice, FieldType.Bool, FieldType.Survey];

/** Lets one field react to the rest of its form: it shows and hides, fills and varies itself, and loads options. */
@Service({ autoProvided: false })
export class FormFieldService implements ComputedField, OnDestroy {
  private readonly injector = inject(Injector);
  private readonly expressionParser = inject(ExpressionParser);
  private readonly scopeManager = inject(ScopeManager);
  private readonly formSettings = inject(FormSettings);
  private readonly formService = inject(FormService);
  private readonly workflow = inject(WorkflowService);
  private readonly queue = inject(SettlingQueue);
  /** That of the enclosing field. */
  private readonly enclosing = inject(FormFieldService, { optional: true, skipSelf: true });
  private readonly listeners = new ControlListeners();

  private host!: HostedField;
  private gate!: RecordGate;
  private showIf?: ShowIfManager;
  private autofill?: FieldAutofillManager;
  private bindTo?: FieldBindToManager;
  private variations?: FieldVariationManager;
  private dataSource?: FieldDataSourceManager;
  private lookups?: LatestTask;
  private fieldWarning?: FieldWarning;
  private onlyOption?: DataSeed;
  private hasStarted = false;
  private hasEnded = false;
  /** Whether the field may get its automatic value, too, when it is computed next. */
  private isFirstValueDue = false;

  get sourceConfig(): SourceConfig | undefined {
    return this.dataSource?.sourceConfig;
  }

  get requestAnalytics(): { origin: string; id: string } | undefined {
    return this.dataSource?.requestAnalytics;
  }

  /** Shown by the host below the field. */
  get warning(): FieldWarning | undefined {
    return this.fieldWarning;
  }

  /** Where a value is only shown, nothing is filled in or loaded for it. */
  init(host: HostedField, hasInput = true): void {
    this.host = host;
    const isAsked = () => !this.hasEnded && !this.isHidden;
    this.gate = new RecordGate(host, this.scopeManager, this.workflow, isAsked);
    const { sourceConfig, showIf, autofill, bindTo, variations } = host.field;
    if (!sourceConfig && !showIf && !autofill && !bindTo && !variations.length) return;
    runInInjectionContext(this.injector, () => this.createManagers(hasInput));
    // The order decides which rule sees which value.
    if (this.takesOptions) void this.updateDataSourceOptions();
    if (this.showIf) this.runShowIf();
    else this.fill();
    this.runVariations();
    this.followOthers();
    this.hasStarted = true;
  }

  ngOnDestroy(): void {
    this.hasEnded = true;
    this.listeners.release();
  }

  get name(): string {
    const { identifier, label = '' } = this.host.field;
    return identifier ?? label;
  }

  get value(): unknown {
    return this.host.content;
  }

  /** Takes what the input reports; false when the form does not ask for it any more. */
  answer(value: unknown): boolean {
    return this.gate.answer(value);
  }

  write(value: unknown): void {
    if (this.gate.write(value) && this.showIf) this.runShowIf();
  }

  clear(): void {
    if (this.host.hidden && !this.hasEnded) clearAnswers(this.host, this.scopeManager);
  }

  compute(): void {
    if (this.isFirstValueDue) {
      this.isFirstValueDue = false;
      this.choose();
      this.runAutofill();
    }
    if (this.bindTo && this.gate.isOpen) this.take(this.bindTo.getValue());
  }

  async search(query: string, context?: object, scope?: Scope, extraFilter?: AstNode): Promise<DataSeed[]> {
    return this.getDataSource()?.search(query, context, scope, extraFilter) ?? [];
  }

  async findAllBy(query: string, context?: object, scope?: Scope): Promise<DataSeed[]> {
    return this.getDataSource()?.findAllBy(query, context, scope) ?? [];
  }

  /** Also starts the load again after it failed. */
  async updateDataSourceOptions(): Promise<void> {
    const { component, field } = this.host;
    const options = await this.getDataSource()?.getOptions();
    if (!options) return;
    if (field.type === FieldType.Choice) component.options = options;
    this.onlyOption = field.type === FieldType.Choice && options.length === 1 ? options[0] : undefined;
    this.fill();
  }

  private get isHidden(): boolean {
    return this.host.hidden || !!this.enclosing?.isHidden;
  }

  private get takesOptions(): boolean {
    return !!this.dataSource && optionTypes.includes(this.host.field.type);
  }

  private createManagers(hasInput: boolean): void {
    const { host, scopeManager, expressionParser } = this;
    const { field, component, control } = host;
    if (field.sourceConfig && hasInput && !this.formSettings.print) {
      this.fieldWarning = new FieldWarning(component);
      this.dataSource = new FieldDataSourceManager(host, this.fieldWarning);
      this.lookups = new LatestTask();
    }
    if (field.showIf) this.showIf = new ShowIfManager(host, scopeManager, expressionParser);
    if (field.autofill && hasInput)
      this.autofill = new FieldAutofillManager(host, scopeManager, expressionParser);
    if (field.bindTo && control) {
      this.bindTo = new FieldBindToManager(control, field, scopeManager, expressionParser);
    }
    if (field.variations.length) {
      this.variations = new FieldVariationManager(host, scopeManager, expressionParser);
    }
  }

  private followOthers(): void {
    const { control } = this.host;
    // A wave of updates that has passed through this field is not taken up again.
    const unlessPassed = (react: () => void) => (updated: Set<AbstractControl>) => {
      if (!control || !updated.has(control)) react();
    };
    if (this.autofill || this.bindTo || this.takesOptions) {
      const fill = unlessPassed(() => this.fill());
      for (let next = this.enclosing; next; next = next.enclosing) {
        if (next.showIf && next.host.control) this.listeners.listen(next.host.control, fill);
      }
    }
    const update = unlessPassed(() => this.onDependencyChange());
    for (const dependency of control?.dependencies ?? []) {
      this.listeners.listen(dependency as LinkedControl, update);
    }
  }

  private onDependencyChange(): void {
    if (this.takesOptions) void this.updateDataSourceOptions();
    this.runVariations();
    if (this.showIf) this.runShowIf();
    else if (this.bindTo) this.queue.compute(this);
  }

  private runShowIf(): void {
    const isHidden = !this.showIf?.exec();
    // An answer is given up when changes in the form hide it, not when a record is opened.
    const isGivenUp = isHidden && this.hasStarted && !this.host.hidden && this.gate.isOpen;
    this.host.hidden = isHidden;
    if (isGivenUp) this.queue.clear(this);
    this.fill();
  }

  /** An answer may not fit its new question. What was answered in a list or a step has questions of its own. */
  private runVariations(): void {
    const { control, field } = this.host;
    if (this.variations?.update() && control?.touched && !field.fields.length) this.gate.write(null);
  }

  private fill(): void {
    if (!this.autofill && !this.bindTo && !this.onlyOption) return;
    this.isFirstValueDue = true;
    this.queue.compute(this);
  }

  private readonly mayFill = () => this.gate.isOpen && ValidatorFunctions.isEmpty(this.host.content);

  private runAutofill(): void {
    if (!this.autofill || !this.mayFill()) return;
    const value = this.autofill.getValue();
    if (this.host.field.sourceConfig) void this.autofillViaDataSource(value);
    else if (value != null) this.take(value, this.mayFill);
  }

  /** Actions wait for the lookup, and it gives way to what the user types meanwhile. */
  private async autofillViaDataSource(value: unknown): Promise<void> {
    const identifier = Array.isArray(value) && value.length === 1 ? value[0] : value;
    const { dataSource, lookups } = this;
    if (!dataSource || !lookups || !isIdentifier(identifier)) return;
    const token = this.formService.registerInProgress();
    try {
      const seed = await lookups.run(() => dataSource.getValue(`${identifier}`));
      if (seed) this.take(seed, this.mayFill);
    } catch (error) {
      if (!isAbortError(error)) console.error('FormFieldService.autofillViaDataSource error', error);
    } finally {
      this.formService.deregisterInProgress(token);
    }
  }

  /** Some inputs must find out first which value a computed one stands for. */
  private take(value: unknown, isWanted = () => true): void {
    const { component } = this.host;
    const write = (found: unknown) => {
      if (isWanted()) this.write(found);
    };
    if (component.takeComputed) component.takeComputed(value, write);
    else write(value);
  }

  /** The only option there is. One chosen before is left as it was stored. */
  private choose(): void {
    const { content } = this.host;
    const identifier = isDataSeed(content) ? content._id : content;
    if (this.onlyOption && `${identifier}` !== `${this.onlyOption._id}`) this.write(this.onlyOption);
  }

  private getDataSource(): FieldDataSourceManager | undefined {
    if (!this.dataSource) console.warn(`Data Source not setup for field: ${this.host.field.identifier}`);
    return this.dataSource;
  }
}

const isIdentifier = (value: unknown) => !!value && (typeof value === 'string' || typeof value === 'number');
