import { Scope } from '../scope/scope';
import { Answer } from './answer';

/**
 * What a form knows of the answers in one record, by their names. It belongs to the form and not to the record, which
 * is copied by each save and each dialog.
 */
export class Answers {
  private readonly byName = new Map<string, Answer>();
  private view?: { record: Scope; counted: Scope };
  /** Whether a condition has hidden anything in it, or in what it holds. */
  isPartial = false;

  of(name: string): Answer {
    const answer = this.byName.get(name) ?? new Answer();
    this.byName.set(name, answer);
    return answer;
  }

  /** The record as formulas read it: what a condition hides in it, or in its items, is no answer. */
  read(record: Scope): Scope {
    if (!this.isPartial) return record;
    if (this.view?.record !== record) {
      const get = (_: Scope, name: string) => this.readMember(record[name], name);
      this.view = { record, counted: new Proxy(record, { get }) };
    }
    return this.view.counted;
  }

  copy(): Answers {
    const copy = new Answers();
    copy.takeOver(this);
    return copy;
  }

  takeOver(other: Answers): void {
    this.isPartial ||= other.isPartial;
    other.byName.forEach((answer, name) => this.of(name).takeOver(answer));
  }

  private readMember(value: unknown, name: string): unknown {
    const answer = this.byName.get(name);
    if (!answer) return value;
    if (!answer.isCounted) return undefined;
    return Array.isArray(value) ? answer.readItems(value) : value;
  }
}
