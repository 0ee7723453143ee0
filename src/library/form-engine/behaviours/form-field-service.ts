import { Injector, OnDestroy, Service, inject, runInInjectionContext } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { AstNode, DataSeed, FieldType, isAbortError, isDataSeed } from '@sdk';
import { LatestTask } from '@library/foundation/latest-task';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { LinkedControl } from '@library/controls/linked-control';
import { SourceConfig } from '@library/data/sources/source-config';
import { Origin } from '../field-node/answer';
import { FieldNode } from '../field-node/field-node';
import { FormService } from '../form/form-service';
import { FormSettings } from '../form/form-settings';
import { ControlListeners } from '../scope/control-listeners';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { clearAnswers } from './clear-answers';
import { ComputedUnit } from './computed-unit';
import { FieldAutofillManager } from './field-autofill-manager';
import { FieldBindToManager } from './field-bind-to-manager';
import { FieldDataSourceManager } from './field-data-source-manager';
import { FieldVariationManager } from './field-variation-manager';
import { FieldWarning } from './field-warning';
import { ComputedField, SettlingQueue } from './settling-queue';
import { ShowIfManager } from './show-if-manager';

const optionTypes = [FieldType.Choice, FieldType.MultiChoice, FieldType.Bool, FieldType.Survey];

/** Lets one field react to the rest of its form: it shows and hides, fills and varies itself, and loads options. */
@Service({ autoProvided: false })
export class FormFieldService implements ComputedField, OnDestroy {
  private readonly node = inject(FieldNode);
  private readonly injector = inject(Injector);
  private readonly expressionParser = inject(ExpressionParser);
  private readonly scopeManager = inject(ScopeManager);
  private readonly formSettings = inject(FormSettings);
  private readonly formService = inject(FormService);
  private readonly queue = inject(SettlingQueue);
  private readonly listeners = new ControlListeners();

  private showIf?: ShowIfManager;
  private autofill?: FieldAutofillManager;
  private bindTo?: FieldBindToManager;
  private variations?: FieldVariationManager;
  private dataSource?: FieldDataSourceManager;
  private lookups?: LatestTask;
  private onlyOption?: DataSeed;
  private hasStarted = false;
  private hasEnded = false;
  /** Whether the field may get its automatic value, too, when it is computed next. */
  private isFirstValueDue = false;

  /** Shown by the host below the field. */
  warning?: FieldWarning;
  /** Of a field that takes a unit of a hierarchy. */
  unit?: ComputedUnit;

  get sourceConfig(): SourceConfig | undefined {
    return this.dataSource?.sourceConfig;
  }

  get requestAnalytics(): { origin: string; id: string } | undefined {
    return this.dataSource?.requestAnalytics;
  }

  get name(): string {
    const { identifier, label = '' } = this.node.original;
    return identifier ?? label;
  }

  get value(): unknown {
    return this.node.content;
  }

  start(): void {
    runInInjectionContext(this.injector, () => this.createManagers());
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

  write(value: unknown, giver?: Origin['giver']): void {
    if (this.node.write(value, giver) && this.showIf) this.runShowIf();
  }

  clear(): void {
    if (this.node.hidden && !this.hasEnded) clearAnswers(this.node, this.scopeManager);
  }

  /** Soon, once all that changes with it has changed. */
  fill(): void {
    if (!this.autofill && !this.bindTo && !this.onlyOption) return;
    this.isFirstValueDue = true;
    this.queue.compute(this);
  }

  compute(): void {
    if (this.isFirstValueDue) {
      this.isFirstValueDue = false;
      this.choose();
      this.runAutofill();
    }
    if (this.bindTo && this.node.isComputed) this.take(this.bindTo.getValue());
  }

  /** Nothing when it fails, which is shown below the field, or when a later one has taken its place. */
  async search(
    query: string,
    context?: object,
    scope?: Scope,
    extraFilter?: AstNode,
  ): Promise<DataSeed[] | undefined> {
    return this.getDataSource()?.search(query, context, scope, extraFilter) ?? [];
  }

  async findAllBy(query: string, context?: object, scope?: Scope): Promise<DataSeed[]> {
    return this.getDataSource()?.findAllBy(query, context, scope) ?? [];
  }

  /** Also starts the load again after it failed. */
  async updateDataSourceOptions(): Promise<void> {
    const options = await this.getDataSource()?.getOptions();
    if (!options) return;
    if (this.node.original.type === FieldType.Choice) {
      this.node.offer(options);
      this.onlyOption = options.length === 1 ? options[0] : undefined;
    }
    this.fill();
  }

  private get takesOptions(): boolean {
    return !!this.dataSource && optionTypes.includes(this.node.original.type);
  }

  /** Where a value is only shown, nothing is filled in or loaded for it. */
  private createManagers(): void {
    const { node, scopeManager, expressionParser } = this;
    const { control, hasInput, original: field } = node;
    if (field.sourceConfig && hasInput && !this.formSettings.print) {
      this.warning = new FieldWarning();
      this.dataSource = new FieldDataSourceManager(node, this.warning);
      this.lookups = new LatestTask();
    }
    if (field.type === FieldType.Hierarchy) this.unit = new ComputedUnit(node);
    if (field.showIf) this.showIf = new ShowIfManager(node, scopeManager, expressionParser);
    if (field.autofill && hasInput)
      this.autofill = new FieldAutofillManager(node, scopeManager, expressionParser);
    if (field.bindTo && control) {
      this.bindTo = new FieldBindToManager(control, field, scopeManager, expressionParser);
    }
    if (field.variations.length) {
      this.variations = new FieldVariationManager(node, scopeManager, expressionParser);
    }
  }

  private followOthers(): void {
    const { control } = this.node;
    // A wave of updates that has passed through this field is not taken up again.
    const update = (updated: Set<AbstractControl>) => {
      if (!control || !updated.has(control)) this.onDependencyChange();
    };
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
    const { node } = this;
    const isHidden = !this.showIf?.exec();
    // An answer is given up when changes in the form hide it, not when a record is opened.
    const isGivenUp = isHidden && this.hasStarted && node.isOpen;
    node.hidden = isHidden;
    if (isGivenUp) this.queue.clear(this);
    this.fill();
  }

  /** An answer may not fit its new question. What was answered in a list or a step has questions of its own. */
  private runVariations(): void {
    const { control, original } = this.node;
    if (this.variations?.update() && control?.dirty && !original.fields.length) this.node.write(null);
  }

  private readonly mayFill = () => this.node.isOpen && ValidatorFunctions.isEmpty(this.node.content);

  private runAutofill(): void {
    if (!this.autofill || !this.mayFill()) return;
    const value = this.autofill.getValue();
    if (this.node.original.sourceConfig) void this.autofillViaDataSource(value);
    else if (value != null) this.takeAutomatic(value);
  }

  /** Actions wait for the lookup, and it gives way to what the user types meanwhile. */
  private async autofillViaDataSource(value: unknown): Promise<void> {
    const identifier = Array.isArray(value) && value.length === 1 ? value[0] : value;
    const { dataSource, lookups } = this;
    if (!dataSource || !lookups || !isIdentifier(identifier)) return;
    const token = this.formService.registerInProgress();
    try {
      const seed = await lookups.run(() => dataSource.getValue(`${identifier}`));
      if (seed) this.takeAutomatic(seed);
    } catch (error) {
      if (!isAbortError(error)) console.error('FormFieldService.autofillViaDataSource error', error);
    } finally {
      this.formService.deregisterInProgress(token);
    }
  }

  private takeAutomatic(value: unknown): void {
    this.take(value, (found) => {
      if (this.mayFill()) this.write(found);
    });
  }

  private take(value: unknown, write = (found: unknown) => this.write(found)): void {
    if (this.unit) void this.unit.find(value, write);
    else write(value);
  }

  /** The only option there is. One chosen before is left as it was stored. */
  private choose(): void {
    const { content } = this.node;
    const identifier = isDataSeed(content) ? content._id : content;
    if (this.onlyOption && `${identifier}` !== `${this.onlyOption._id}`)
      this.write(this.onlyOption, 'onlyOption');
  }

  private getDataSource(): FieldDataSourceManager | undefined {
    if (!this.dataSource) console.warn(`Data Source not setup for field: ${this.node.original.identifier}`);
    return this.dataSource;
  }
}

const isIdentifier = (value: unknown) => !!value && (typeof value === 'string' || typeof value === 'number');
