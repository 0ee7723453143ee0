import { isDictionary } from '@sdk';
import { Scope } from '../scope/scope';
import type { FieldNode } from './field-node';

/** Who gave an answer. Nobody is named for what the record held when the form opened. */
export interface Origin {
  giver: 'user' | 'rule' | 'onlyOption';
  /** The question that it answers, where another for the same member of the record gets an answer of its own. */
  question?: object;
  /** A rule gave it because of other answers: it goes with them until the user changes it. */
  follows?: boolean;
}

interface Kept {
  value: unknown;
  origin?: Origin;
}

/** What a form knows of one member of a record beside the value. */
export class Answer {
  /** The fields that show it: a form may ask for an answer in several ways. */
  readonly holders = new Set<FieldNode>();
  origin?: Origin;
  /** What the field was last bound to: the user may have changed it since. */
  bound?: unknown;
  /** Taken out of the record until its question comes back. */
  private aside?: Map<object | undefined, Kept>;

  keep(value: unknown, origin = this.origin): void {
    this.aside ??= new Map();
    this.aside.set(origin?.question, { value, origin });
  }

  /** Gives the value that was given to any question, or to this one. */
  bringBack(question?: object): unknown {
    const key = this.aside?.has(undefined) ? undefined : question;
    const kept = this.aside?.get(key);
    if (!kept) return undefined;
    this.aside?.delete(key);
    this.origin = kept.origin;
    return kept.value;
  }

  /** Whether the user would lose something with it, although the record shows nothing. */
  get isKept(): boolean {
    return [...(this.aside?.values() ?? [])].some(({ origin }) => (origin?.giver ?? 'user') === 'user');
  }

  goOnAs(other: Answer): void {
    const { origin, bound, aside } = this;
    Object.assign(other, { origin, bound, aside: aside && new Map(aside) });
  }
}

const answers = new WeakMap<Scope, Map<string, Answer>>();

export function answerIn(record: Scope, identifier: string): Answer {
  const byName = answers.get(record) ?? new Map<string, Answer>();
  const answer = byName.get(identifier) ?? new Answer();
  answers.set(record, byName.set(identifier, answer));
  return answer;
}

/** Knows of the stored record, and of the items in it, what was known before it was stored. */
export function carryAnswers(from: Scope, to: Scope): void {
  answers.get(from)?.forEach((answer, name) => {
    answer.goOnAs(answerIn(to, name));
    const former = itemsOf(from[name]);
    for (const item of itemsOf(to[name])) {
      const same = former.find(({ _id }) => _id && _id === item['_id']);
      if (same) carryAnswers(same, item);
    }
  });
}

const itemsOf = (value: unknown): Scope[] => (Array.isArray(value) ? value.filter(isDictionary) : []);
