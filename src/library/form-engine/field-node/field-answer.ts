import { Signal, WritableSignal, signal } from '@angular/core';
import { LatestTask } from '@library/foundation/latest-task';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { KnControl } from '@library/controls/kn-control';
import { RuntimeField, RuntimeVariation } from '@library/data/runtime-definition';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { Scope } from '../scope/scope';
import { Answer, Origin } from './answer';
import { Answers } from './answers';
import type { FieldNode } from './field-node';
import { LateAnswers } from './late-answers';

const patternUtil = new PatternUtil();
/** Null and absent are the same to a form. */
const areSame = (a: unknown, b: unknown) => a === b || patternUtil.isEqual(a ?? null, b ?? null);

/** The answer to one field, in its record and in its control: all that is written there comes this way. */
export class FieldAnswer {
  /** What the form knows of it. */
  readonly known: Answer;
  /** The one that applies: it makes another question of the field. */
  variation?: RuntimeVariation;
  /** What the field shows. Without a name in the definition, the answer stands nowhere else. */
  private latest: unknown;
  private valueSignal?: WritableSignal<unknown>;
  private coming?: LatestTask;

  constructor(
    private readonly node: FieldNode,
    /** The record that holds it. */
    public scope: Scope,
    private readonly answers = new Answers(),
  ) {
    const { identifier } = node.original;
    this.known = identifier ? answers.of(identifier) : new Answer();
    this.known.holders.add(node);
    this.move(scope);
  }

  /** For whoever draws it. */
  get value(): Signal<unknown> {
    return (this.valueSignal ??= signal(this.content));
  }

  /** What the record holds at this moment. */
  get content(): unknown {
    const { identifier } = this.node.original;
    return identifier ? this.scope[identifier] : this.latest;
  }

  /** Who gave it. */
  get origin(): Origin | undefined {
    return this.known.origin;
  }

  /** Whether the user has taken it out, so that no rule gives it again. */
  get isEmptied(): boolean {
    return this.origin?.giver === 'user' && ValidatorFunctions.isEmpty(this.content);
  }

  /** The record as formulas read it. */
  get counted(): Scope {
    return this.answers.read(this.scope);
  }

  /** What must hold when it is asked: this tells it from others for the same answer, also in a later form. */
  get question(): string {
    const conditions = [this.variation?.condition];
    for (let field: RuntimeField | undefined = this.node.original; field; field = field.parent)
      conditions.push(field.showIf);
    return conditions.filter(Boolean).join();
  }

  /** To another record. */
  move(scope: Scope): void {
    const { identifier } = this.node.original;
    this.scope = scope;
    this.latest = undefined;
    if (!identifier) return;
    this.valueSignal?.set(scope[identifier]);
    if (scope[identifier] != null) this.follow(scope[identifier]);
  }

  end(): void {
    this.coming?.cancel();
    this.known.holders.delete(this.node);
  }

  /**
   * Takes what an input reports, unless it comes too late: the input then shows the record's answer again. What comes
   * for a question that is hidden now, like a photo that was on its way, waits with the answers kept for it.
   */
  give(value: unknown): boolean {
    const { isLeftOut, original, mayAnswer } = this.node;
    if (areSame(value, isLeftOut ? this.latest : this.content)) return false;
    if (!mayAnswer) {
      this.setControl(this.content);
      return false;
    }
    const source = this.origin && 'source' in this.origin ? { source: this.origin.source } : undefined;
    const question = original.variations.length ? this.question : undefined;
    const origin: Origin = { giver: 'user', question, ...source };
    // No rule asks for it any more.
    this.node.warning?.destroy('rule');
    if (!isLeftOut) this.store(value, origin);
    else if (!ValidatorFunctions.isEmpty(value)) this.keep(value, origin);
    return !isLeftOut;
  }

  /**
   * Takes an answer that the user has asked for, unless he has answered himself meanwhile; an item more takes nothing's
   * place.
   */
  later<T>(coming: Promise<T>, take: (found: T) => unknown): Promise<void> {
    const { content, node } = this;
    // A latitude alone is no answer yet.
    const typed: unknown = node.control?.value;
    return this.arrival(coming, (found) => {
      const isUntouched = areSame(content, this.content) && areSame(typed, node.control?.value);
      if (node.items || isUntouched) take(found);
      else node.place?.injector.get(LateAnswers).tellOf(node);
    });
  }

  /** Hands on what is on its way. Actions wait for it, though not for ever, and only the newest counts. */
  async arrival<T>(coming: Promise<T>, take: (found: T) => unknown): Promise<void> {
    const { node } = this;
    this.coming ??= new LatestTask(null);
    const arrival = this.coming.run(() => coming).then((found) => void take(found));
    void node.place?.injector.get(LateAnswers).expect(node, arrival);
    await arrival;
  }

  /** Takes what a rule gives; false when nothing changes. */
  write(value: unknown, origin: Origin): boolean {
    if (areSame(value, this.content)) {
      this.known.origin = origin;
      return false;
    }
    this.store(value, origin);
    this.setControl(value);
    return true;
  }

  /** Puts a copy that holds the same in the place of an item: what was learned of the answers in it belongs to it. */
  exchange(item: Scope, copy: Scope): void {
    const items = this.content as Scope[];
    this.store(
      items.map((each) => (each === item ? copy : each)),
      this.origin,
    );
  }

  /**
   * Another variation asks something else: what the user answered before waits until that question is back. What a rule
   * gave, or the record held, answers any question, but makes way for what the user has answered to this one.
   */
  changeQuestion(): void {
    const { known, content, origin, question } = this;
    // Another field may go on asking for it, as where each role has its own.
    const isAsked = [...known.holders].some(
      ({ isLeftOut, answer }) => !isLeftOut && answer.question === origin?.question,
    );
    const isOther = origin?.giver === 'user' && !isAsked;
    if (this.node.isLeftOut || !(isOther || known.isKeptFor(question))) return;
    if (origin || content != null) known.keep(content);
    const value = known.bringBack(question);
    this.store(value, value === undefined ? undefined : known.origin);
    this.setControl(value);
  }

  /** Shows what the record holds since somebody else has written into it. */
  follow(value: unknown): void {
    this.show(value);
    if (this.node.control instanceof KnControl) this.setControl(value);
  }

  private keep(value: unknown, origin: Origin): void {
    this.known.bringBack(this.question);
    this.known.keep(value, origin);
    this.answers.isPartial = true;
    this.show(value);
  }

  private store(value: unknown, origin?: Origin): void {
    const { identifier } = this.node.original;
    this.known.origin = origin;
    this.known.isNew = true;
    if (identifier) this.scope[identifier] = value;
    this.show(value);
    this.known.holders.forEach((other) => {
      if (other !== this.node) other.answer.follow(value);
    });
  }

  private show(value: unknown): void {
    this.latest = value;
    this.valueSignal?.set(value);
    this.node.items?.follow(value);
  }

  private setControl(value: unknown): void {
    const { control } = this.node;
    if (control instanceof KnControl) {
      if (!areSame(control.value, value)) control.setValue(value);
    } else if (value == null) control?.reset();
    else control?.patchValue(value);
  }
}
