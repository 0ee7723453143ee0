import { inject } from '@angular/core';
import { isAbortError, isDataSeed } from '@sdk';
import { LatestTask } from '@library/foundation/latest-task';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { Origin } from '../field-node/answer';
import type { FieldNode } from '../field-node/field-node';
import { FormService } from '../form/form-service';
import { ScopeManager } from '../scope/scope-manager';
import { coerceToField } from './coerce-to-field';
import { ComputedUnit } from './computed-unit';
import { FieldDataSourceManager } from './field-data-source-manager';
import { SettlingQueue } from './settling-queue';

const patternUtil = new PatternUtil();

/** Gives a field its first value. What came of other answers goes with them until the user changes it. */
export class FieldAutofillManager {
  private readonly formService = inject(FormService);
  private readonly queue = inject(SettlingQueue);
  private readonly lookups = new LatestTask();
  /** What the value was made of last. */
  private source?: unknown;

  /** Needs an injection context, whose end cancels what is still running. */
  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
    private readonly write: (value: unknown, origin: Origin) => void,
    private readonly dataSource?: FieldDataSourceManager,
    private readonly unit?: ComputedUnit,
  ) {}

  get isFollowing(): boolean {
    const { giver, follows } = this.node.answer.origin ?? {};
    return giver === 'rule' && !!follows;
  }

  getValue(): unknown {
    const { original: field, answer } = this.node;
    const context = this.scopeManager.createContext();
    const value = this.expressionParser.resolve(field.autofill, context, answer.counted, 'Autofill');
    return field.sourceConfig ? value : coerceToField(value, field);
  }

  run(): void {
    if (!this.mayFill && !this.isStored) return;
    const value = this.getValue();
    if (this.isStored) return this.recognise(value);
    if (this.isFollowing && patternUtil.isEqual(value, this.source)) return;
    this.source = value;
    if (this.node.original.sourceConfig) void this.lookUp(value);
    else this.take(value);
  }

  /** A moment stays. */
  private get mayFollow(): boolean {
    return !this.node.original.autofill?.includes('$now');
  }

  private get mayFill(): boolean {
    const { answer, isOpen } = this.node;
    return isOpen && !answer.isEmptied && (ValidatorFunctions.isEmpty(answer.content) || this.isFollowing);
  }

  /** Whether somebody has answered it before the form was opened. */
  private get isStored(): boolean {
    const { answer, isOpen } = this.node;
    return this.queue.isOpening && isOpen && !answer.origin && !ValidatorFunctions.isEmpty(answer.content);
  }

  /** Goes on with what it has given itself, as if the form had not been left. */
  private recognise(value: unknown): void {
    const { content } = this.node.answer;
    const isOwn = isDataSeed(content)
      ? `${content._id}` === `${singleOf(value)}`
      : (this.unit?.isNamedBy(value) ?? patternUtil.isEqual(value, content));
    if (isOwn) this.follow(value);
  }

  private follow(value: unknown): void {
    const { known, question } = this.node.answer;
    this.source = value;
    known.origin = { giver: 'rule', question, follows: this.mayFollow };
  }

  /** Actions wait for it, and it gives way to what the user types meanwhile. */
  private async lookUp(value: unknown): Promise<void> {
    const identifier = singleOf(value);
    const { dataSource } = this;
    if (!dataSource) return;
    const resume = this.queue.later();
    const search = this.lookups.run(async () =>
      isIdentifier(identifier) ? dataSource.getValue(`${identifier}`) : null,
    );
    try {
      await this.formService.hold(search.then((seed) => resume(() => this.take(seed))));
    } catch (error) {
      if (!isAbortError(error)) console.error('FormFieldService.autofillViaDataSource error', error);
    }
  }

  /** Nothing takes the place only of what followed other answers. */
  private take(value: unknown): void {
    if (value == null && !this.isFollowing) {
      // Where a question comes and goes, it may have come before what answers it.
      if (this.node.answer.question) this.follow(value);
      return;
    }
    // What came with the form stays.
    const follows = !this.queue.isOpening && this.mayFollow;
    const write = (found: unknown) => {
      if (this.mayFill) this.write(found, { giver: 'rule', follows });
    };
    if (this.unit) void this.unit.find(value, write);
    else write(value);
  }
}

const singleOf = (value: unknown): unknown => (Array.isArray(value) && value.length === 1 ? value[0] : value);

const isIdentifier = (value: unknown) => !!value && (typeof value === 'string' || typeof value === 'number');
