import { inject } from '@angular/core';
import { FieldType, isDataSeed } from '@sdk';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { Origin } from '../field-node/answer';
import type { FieldNode } from '../field-node/field-node';
import { ScopeManager } from '../scope/scope-manager';
import { coerceToField } from './coerce-to-field';
import { ComputedUnit } from './computed-unit';
import { FieldDataSourceManager } from './field-data-source-manager';
import { RuleLookup } from './rule-lookup';
import { SettlingQueue } from './settling-queue';

const patternUtil = new PatternUtil();

/** Gives a field its first value. What came of other answers goes with them until the user changes it. */
export class FieldAutofillManager {
  private readonly queue = inject(SettlingQueue);
  private readonly lookup = new RuleLookup();
  /** What is looked up now. */
  private awaited?: { source: unknown };
  /** Whether the value came while what the field stands in began. */
  private cameAtStart = false;

  /** Needs an injection context, whose end cancels what is still running. */
  constructor(
    private readonly node: FieldNode,
    private readonly scopeManager: ScopeManager,
    private readonly expressionParser: ExpressionParser,
    private readonly write: (value: unknown, origin: Origin) => void,
    private readonly dataSource?: FieldDataSourceManager,
    private readonly unit?: ComputedUnit,
  ) {}

  /** Whether it goes with what it is made of. What came with a new form stays once that has begun. */
  get isFollowing(): boolean {
    const { origin, content } = this.node.answer;
    if (origin && origin.giver !== 'rule') return false;
    const isGiven = !ValidatorFunctions.isEmpty(content);
    // A moment stays.
    const follows = origin?.follows && !(isGiven && this.node.original.autofill?.includes('$now'));
    return !!follows || !!this.awaited || (this.cameAtStart && this.isStarting);
  }

  getValue(): unknown {
    const { original: field, answer } = this.node;
    const context = this.scopeManager.createContext();
    const value = this.expressionParser.resolve(field.autofill, context, answer.counted, 'Autofill');
    return field.sourceConfig ? value : coerceToField(value, field);
  }

  run(): void {
    const { node, awaited } = this;
    const { content, origin } = node.answer;
    const isStored = !origin && !awaited && !ValidatorFunctions.isEmpty(content);
    if (!node.isOpen || isStored || (origin && !this.isFollowing)) return;
    const source = this.getValue();
    const known = awaited ?? (origin && 'source' in origin ? origin : undefined);
    if (known && patternUtil.isEqual(source, known.source)) return;
    this.find(source);
  }

  private get isStarting(): boolean {
    return this.queue.isOpening(this.scopeManager);
  }

  /** Whether a record that was kept begins anew: there all goes with what it is made of. */
  private get isGoingOn(): boolean {
    const { root } = this.scopeManager;
    return root.hasInputs && !root.isNew && this.queue.isOpening(root);
  }

  /**
   * Goes on with what it has given itself, as if the form had not been left. Other rules may change its source next:
   * the record as it was stored tells. What differs from it there is the user's, also when it fits a later source.
   */
  recognise(): void {
    const { isOpen, answer, original } = this.node;
    const { content, origin } = answer;
    const cameWithNew = this.isGoingOn && origin?.giver === 'rule' && !origin.follows && !original.bindTo;
    if (!isOpen || !this.isStarting || (origin && !cameWithNew)) return;
    if (ValidatorFunctions.isEmpty(content)) {
      if (origin) answer.known.origin = { ...origin, follows: true };
      return;
    }
    const source = this.getValue();
    const held = singleOf(content);
    const isOwn = original.sourceConfig
      ? `${isDataSeed(held) ? held._id : held}` === `${singleOf(source)}`
      : (this.unit?.isNamedBy(source) ?? patternUtil.isEqual(source, content));
    if (isOwn) this.write(content, { giver: 'rule', source, follows: true });
    else if (!this.hasRival) answer.known.origin = { giver: 'user' };
  }

  /** Whether another rule may have given the value, which finds that out by itself. */
  private get hasRival(): boolean {
    const { bindTo, sourceConfig, type } = this.node.original;
    return !!bindTo || (type === FieldType.Choice && !!sourceConfig);
  }

  private find(source: unknown): void {
    const isBeginning = this.isStarting && !this.isGoingOn;
    const follows = !isBeginning || (!this.cameAtStart && !!this.node.answer.origin?.follows);
    const search = this.search(source);
    this.awaited = undefined;
    if (!(search instanceof Promise)) return this.take(search ?? null, source, follows);
    const awaited = (this.awaited = { source });
    void this.lookup.run(search, (found) => {
      if (this.awaited !== awaited) return;
      this.awaited = undefined;
      this.take(found, source, follows);
    });
  }

  /** The value, or a promise of it. */
  private search(source: unknown): unknown {
    if (this.unit) return this.unit.find(source);
    if (!this.node.original.sourceConfig) return source;
    const identifier = singleOf(source);
    if (isIdentifier(identifier)) return this.getRecord(`${identifier}`);
    this.dataSource?.endLookup();
    return null;
  }

  /** As the field stores it. */
  private async getRecord(identifier: string): Promise<unknown> {
    const record = await this.dataSource?.getValue(identifier);
    const { type } = this.node.original;
    if (record && type === FieldType.MultiChoice) return [`${record._id}`];
    return record && type === FieldType.Repeat ? [record] : record;
  }

  /** Gives way to what the user has typed meanwhile. */
  private take(found: unknown, source: unknown, follows: boolean): void {
    const { isOpen, answer } = this.node;
    if (!isOpen || (answer.origin && answer.origin.giver !== 'rule')) return;
    this.cameAtStart = this.isStarting;
    // As long as it can't be asked for, it is still to come.
    if (found === undefined) this.write(null, { giver: 'rule', follows: true });
    // Where a question comes and goes, it may have come before what answers it.
    else if (found === null)
      this.write(null, { giver: 'rule', source, follows: follows || !!answer.question });
    // What is answered in the items of a list changes neither its source nor what is remembered of that.
    else this.write(this.node.items ? structuredClone(found) : found, { giver: 'rule', source, follows });
  }
}

const singleOf = (value: unknown): unknown => (Array.isArray(value) && value.length === 1 ? value[0] : value);

const isIdentifier = (value: unknown) => !!value && (typeof value === 'string' || typeof value === 'number');
