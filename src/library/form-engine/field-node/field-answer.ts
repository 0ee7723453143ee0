import { Signal, WritableSignal, signal } from '@angular/core';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import { KnControl } from '@library/controls/kn-control';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { Scope } from '../scope/scope';
import { Answer, Origin, answerIn } from './answer';
import type { FieldNode } from './field-node';

const patternUtil = new PatternUtil();
/** Null and absent are the same to a form. */
const areSame = (a: unknown, b: unknown) => a === b || patternUtil.isEqual(a ?? null, b ?? null);

/** The answer to one field, in its record and in its control: all that is written there comes this way. */
export class FieldAnswer {
  /** What the field was asked as: it changes with the variation that applies. */
  question: object;

  private known?: Answer;
  /** What the field shows. Without a name in the definition, the answer stands nowhere else. */
  private latest: unknown;
  private valueSignal?: WritableSignal<unknown>;

  constructor(
    private readonly node: FieldNode,
    /** The record that holds it. */
    public scope: Scope,
  ) {
    this.question = node.original;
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
    return this.known?.origin;
  }

  /** Whether the user has taken it out, so that no rule gives it again. */
  get isEmptied(): boolean {
    return this.origin?.giver === 'user' && ValidatorFunctions.isEmpty(this.content);
  }

  /** What the field was last bound to. */
  get bound(): unknown {
    return this.known?.bound;
  }

  set bound(value: unknown) {
    if (this.known) this.known.bound = value;
  }

  /** To another record. */
  move(scope: Scope): void {
    const { identifier } = this.node.original;
    this.scope = scope;
    this.latest = undefined;
    this.end();
    if (!identifier) return;
    this.known = answerIn(scope, identifier);
    this.known.holders.add(this.node);
    this.valueSignal?.set(scope[identifier]);
    if (scope[identifier] != null) this.follow(scope[identifier]);
  }

  end(): void {
    this.known?.holders.delete(this.node);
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
    const origin: Origin = original.variations.length
      ? { giver: 'user', question: this.question }
      : { giver: 'user' };
    if (!isLeftOut) this.store(value, origin);
    else if (!ValidatorFunctions.isEmpty(value)) this.keep(value, origin);
    return !isLeftOut;
  }

  /** Takes what a rule gives; false when nothing changes. */
  write(value: unknown, origin: Origin): boolean {
    if (areSame(value, this.content)) return false;
    this.store(value, origin);
    this.setControl(value);
    return true;
  }

  /** Another variation asks something else: what the user answered before waits until that question is back. */
  changeQuestion(): void {
    const { known, content, question } = this;
    if (!known || this.node.isLeftOut) return;
    const isOther = known.origin?.giver === 'user' && known.origin.question !== question;
    if (content != null && !isOther) return;
    if (content != null) known.keep(content);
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
    this.known?.bringBack(this.question);
    this.known?.keep(value, origin);
    this.show(value);
  }

  private store(value: unknown, origin?: Origin): void {
    const { identifier } = this.node.original;
    if (this.known) this.known.origin = origin;
    if (identifier) this.scope[identifier] = value;
    this.show(value);
    this.known?.holders.forEach((other) => {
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
