import { Injector, OnDestroy, Service, inject, runInInjectionContext } from '@angular/core';
import {
  AstNode,
  DataSeed,
  FieldType,
  isAbortError,
  isDataSeed,
  isNumber,
  patience,
  withPatience,
} from '@sdk';
import { holdsParts } from '@library/foundation/records/field-types';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { LinkedControl } from '@library/controls/linked-control';
import { SourceConfig } from '@library/data/sources/source-config';
import { Origin } from '../field-node/answer';
import { FieldNode } from '../field-node/field-node';
import { FormService } from '../form/form-service';
import { FormSettings } from '../form/form-settings';
import { DevicePlace } from '../places/device-place';
import { ControlListeners } from '../scope/control-listeners';
import { Scope } from '../scope/scope';
import { ScopeManager } from '../scope/scope-manager';
import { ComputedUnit } from './computed-unit';
import { FieldAutofillManager } from './field-autofill-manager';
import { FieldBindToManager } from './field-bind-to-manager';
import { FieldDataSourceManager } from './field-data-source-manager';
import { FieldVariationManager } from './field-variation-manager';
import { FieldWarning } from './field-warning';
import { RuledField, SettlingQueue } from './settling-queue';
import { settleAnswers } from './settle-answers';
import { ShowIfManager } from './show-if-manager';

const optionTypes = [FieldType.Choice, FieldType.MultiChoice, FieldType.Bool, FieldType.Survey];

/** Lets one field react to the rest of its form: it shows and hides, fills and varies itself, and loads options. */
@Service({ autoProvided: false })
export class FormFieldService implements RuledField, OnDestroy {
  private readonly node = inject(FieldNode);
  private readonly injector = inject(Injector);
  private readonly expressionParser = inject(ExpressionParser);
  private readonly scopeManager = inject(ScopeManager);
  private readonly formSettings = inject(FormSettings);
  private readonly formService = inject(FormService);
  private readonly queue = inject(SettlingQueue);
  private readonly listeners = new ControlListeners();
  /** Of the automatic value. */
  private readonly sources = new ControlListeners();

  private showIf?: ShowIfManager;
  private autofill?: FieldAutofillManager;
  private bindTo?: FieldBindToManager;
  private variations?: FieldVariationManager;
  private dataSource?: FieldDataSourceManager;
  /** As its data source gives them for a choice, and what they were asked for. */
  private loaded?: { options: DataSeed[]; source: string };
  private hasEnded = false;
  /** Whether the answers inside were left out when its condition was judged last. */
  private wasRuledOut?: boolean;

  /** Shown by the host below the field. */
  warning?: FieldWarning;
  /** Of a field that takes a unit of a hierarchy. */
  unit?: ComputedUnit;
  /** Of a field that takes a place. */
  place?: DevicePlace;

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
    return this.node.answer.content;
  }

  get turn(): number {
    return this.node.original.turn ?? 0;
  }

  start(): void {
    runInInjectionContext(this.injector, () => this.createManagers());
    if (this.takesOptions) void this.updateDataSourceOptions();
    // Before what stands inside starts.
    if (this.showIf) this.hide(!this.showIf.exec());
    this.variations?.update();
    // An item may have come back with its list, left under another question than stands there now.
    if (this.scopeManager.parent) this.changeQuestion();
    this.autofill?.recognise();
    this.followOthers();
    this.queue.add(this);
  }

  ngOnDestroy(): void {
    this.hasEnded = true;
    this.listeners.release();
    this.sources.release();
  }

  judge(): void {
    this.queue.add(this);
  }

  /** Soon, once all that changes with it has changed. */
  fill(): void {
    if (this.autofill || this.bindTo || this.loaded || this.place) this.queue.add(this);
  }

  /** The order decides which rule sees which value. */
  settle(): boolean {
    if (this.hasEnded) return false;
    const hasChanged = !!this.showIf && this.show(this.showIf.exec());
    if (this.variations?.update()) this.changeQuestion();
    if (!this.node.isAhead) {
      this.choose();
      this.autofill?.run();
      this.place?.record();
    }
    this.bindTo?.run();
    return hasChanged;
  }

  rest(value: unknown): void {
    this.show(true);
    if (value != null && this.node.original.identifier) this.write(value, { giver: 'rule' });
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

  /** Hands on what a scanned code finds: nothing when it fails, as a search. */
  async scan(code: string, take: (found?: DataSeed[]) => unknown, context?: object): Promise<void> {
    const search = this.getDataSource()?.findAllBy(code, context);
    try {
      await this.node.answer.later(search ?? Promise.resolve([]), take);
    } catch (error) {
      // Another code was scanned since, or the form has gone.
      if (!isAbortError(error)) throw error;
    }
  }

  /** Also starts the load again after it failed. */
  async updateDataSourceOptions(): Promise<void> {
    const resume = this.queue.later();
    const source = this.readSources();
    const load = this.getDataSource()?.getOptions() ?? Promise.resolve([]);
    if (this.isOutdated(source)) void this.holdActions(load, source);
    try {
      const options = await load;
      resume(() => this.offer(options, source));
    } catch (error) {
      if (!isAbortError(error)) throw error;
    }
  }

  /** What is not known changes nothing, unless it was asked for something else. */
  private offer(options: DataSeed[] | undefined, source: string): void {
    const { node } = this;
    if (node.original.type === FieldType.Choice && (options || this.loaded?.source !== source)) {
      node.offer(options ?? []);
      this.loaded = options && { options, source };
    }
    if (!options && this.isOutdated(source)) this.write(null, { giver: 'rule' });
    this.fill();
  }

  /** What was the only option may be none of the new ones. */
  private async holdActions(load: Promise<unknown>, source: string): Promise<void> {
    const giveUp = (error: unknown) => {
      if (!isAbortError(error) && this.isOutdated(source)) this.write(null, { giver: 'rule' });
    };
    await this.formService.hold(withPatience(() => load, { patience: patience.blocking }).catch(giveUp));
  }

  /** Whether the field holds what was the only option for other answers. */
  private isOutdated(source: string): boolean {
    const { origin } = this.node.answer;
    return origin?.giver === 'onlyOption' && !!origin.follows && origin.source !== source;
  }

  /** The answers that its options go by. */
  private readSources(): string {
    const { node, scopeManager } = this;
    const { optionSources = [] } = node.original;
    return JSON.stringify(optionSources.map((each) => scopeManager.contentOf(each) ?? null));
  }

  private get takesOptions(): boolean {
    const { hasInput, original } = this.node;
    return !!this.dataSource && hasInput && optionTypes.includes(original.type);
  }

  private createManagers(): void {
    const { node, scopeManager, expressionParser } = this;
    const { control, hasInput, original: field } = node;
    const askAgain = () => {
      // Only a search waits for its field to be entered.
      if (this.takesOptions) void this.updateDataSourceOptions();
    };
    const judge = () => this.judge();
    if (field.sourceConfig && (hasInput || field.autofill) && !this.formSettings.print) {
      this.warning = new FieldWarning(askAgain, judge);
      this.dataSource = new FieldDataSourceManager(node, this.warning);
    }
    if (field.type === FieldType.Hierarchy) {
      if (hasInput) this.warning = new FieldWarning(askAgain, judge);
      this.unit = new ComputedUnit(node, this.warning);
    }
    if (field.showIf) this.showIf = new ShowIfManager(node, scopeManager, expressionParser);
    const write = (value: unknown, origin: Origin) => this.write(value, origin);
    if (field.autofill) {
      const ways = [this.dataSource, this.unit] as const;
      this.autofill = new FieldAutofillManager(node, scopeManager, expressionParser, write, ...ways);
    }
    if (field.bindTo && control) {
      this.bindTo = new FieldBindToManager(node, scopeManager, expressionParser, write, this.unit);
    }
    if (holdsParts(field)) this.place = new DevicePlace(node, (place) => write(place, { giver: 'rule' }));
    if (field.variations.length) {
      this.variations = new FieldVariationManager(node, scopeManager, expressionParser);
    }
  }

  private followOthers(): void {
    const { control, original } = this.node;
    // A wave of updates that has passed through this field is not taken up again.
    const follow = (listeners: ControlListeners, dependency: LinkedControl, act: () => void) =>
      listeners.listen(dependency, (updated) => {
        if (!control || !updated.has(control)) act();
      });
    for (const dependency of control?.dependencies ?? [])
      follow(this.listeners, dependency as LinkedControl, () => this.onDependencyChange());
    for (const source of (this.autofill && original.autofillSources) ?? []) {
      const dependency = this.scopeManager.findDependency(source);
      if (dependency)
        follow(this.sources, dependency, () => {
          if (this.autofill?.isFollowing) this.fill();
        });
    }
  }

  private onDependencyChange(): void {
    if (this.takesOptions) void this.updateDataSourceOptions();
    this.queue.add(this);
  }

  private hide(isHidden: boolean): void {
    this.node.hidden = isHidden;
    this.node.isRuledOut = isHidden && !this.showIf?.tellsOfVisit();
  }

  /**
   * An answer is given up when a change in the form hides it, not when a record is opened, or a step: what is judged
   * for the first time takes nothing away.
   */
  private show(isShown: boolean): boolean {
    const { node, queue, scopeManager, wasRuledOut } = this;
    this.hide(!isShown);
    const { isRuledOut } = node;
    if (isRuledOut === wasRuledOut) return false;
    this.wasRuledOut = isRuledOut;
    const isFirst = wasRuledOut === undefined;
    if (isFirst && !isRuledOut && !scopeManager.answers.isPartial) return false;
    settleAnswers(node, scopeManager, isFirst || queue.isOpening(scopeManager));
    if (!isRuledOut) node.fillInside();
    // The condition may be about its own answer.
    queue.add(this);
    return !isFirst;
  }

  /** An answer may not fit its new question. What was answered in a list or a step has questions of its own. */
  private changeQuestion(): void {
    const { node, variations } = this;
    if (variations && !node.original.fields.length && node.mayAnswer) node.answer.changeQuestion();
  }

  /** The only option there is. One chosen before is left as it was stored. */
  private choose(): void {
    const { loaded, node } = this;
    // Those for other answers tell nothing: the new ones are on their way, or can't be asked for.
    if (loaded?.source !== this.readSources() || !node.isOpen || node.answer.isEmptied) return;
    const { options, source } = loaded;
    if (options.length !== 1) {
      if (this.isOutdated(source)) this.write(null, { giver: 'rule' });
      return;
    }
    const { content, origin } = node.answer;
    const identifier = isDataSeed(content) ? content._id : content;
    const isOpening = this.queue.isOpening(this.scopeManager);
    if (`${identifier}` !== `${options[0]._id}`)
      this.write(options[0], { giver: 'onlyOption', source, follows: !isOpening });
    else if (origin ? this.isOutdated(source) : isOpening)
      this.write(content, { giver: 'onlyOption', source, follows: true });
  }

  private write(value: unknown, origin: Origin): void {
    const { node, queue } = this;
    if (queue.isCircling && areAlmostSame(value, node.answer.content)) return;
    // The condition may be about its own answer.
    if (node.answer.write(value, { ...origin, question: node.answer.question }) && this.showIf)
      queue.add(this);
  }

  private getDataSource(): FieldDataSourceManager | undefined {
    if (!this.dataSource) console.warn(`Data Source not setup for field: ${this.node.original.identifier}`);
    return this.dataSource;
  }
}

/** Fractions that follow each other in a circle may differ in their last digits for ever. */
const areAlmostSame = (a: unknown, b: unknown) =>
  isNumber(a) && isNumber(b) && Math.abs(a - b) <= 1e-12 * Math.max(Math.abs(a), Math.abs(b));
