import { Scope } from '../scope/scope';
import { Answers } from './answers';
import type { FieldNode } from './field-node';
import { matchItems } from './match-items';

/** Who gave an answer, and from what. Nobody is named for what the record held when the form opened. */
export interface Origin {
  giver: 'user' | 'rule' | 'onlyOption';
  /** The question that it answers, where another for the same member of the record gets an answer of its own. */
  question?: string;
  /** What a rule made it of last: the user may have changed it since. */
  source?: unknown;
  /** It goes with other answers until the user changes it. */
  follows?: boolean;
}

interface Item {
  record: Scope;
  answers: Answers;
}

interface Kept {
  value: unknown;
  origin?: Origin;
  items: Item[];
}

/** What a form knows of one member of a record beside the value. */
export class Answer {
  /** The fields that show it: a form may ask for an answer in several ways. */
  readonly holders = new Set<FieldNode>();
  origin?: Origin;
  /** Whether it has come since the form opened: then no stored record holds it unseen. */
  isNew = false;
  /** Formulas read nothing where a condition hides the answer. */
  isCounted = true;
  /** Those of a list, in their order. */
  private items: Item[] = [];
  /** Taken out of the record until its question comes back. */
  private aside?: Map<string | undefined, Kept>;

  /** What a rule gave goes with what it is made of by the time that it comes back. */
  keep(value: unknown, origin = this.origin): void {
    const isMade = !!origin && origin.giver !== 'user' && 'source' in origin;
    const kept = { value, origin: isMade ? { ...origin, follows: true } : origin, items: this.items };
    this.aside ??= new Map();
    this.aside.set(origin?.question, kept);
    this.origin = undefined;
    this.items = [];
  }

  /** Gives the value that was given to any question, or to this one. */
  bringBack(question?: string): unknown {
    const key = this.aside?.has(undefined) ? undefined : question;
    const kept = this.aside?.get(key);
    if (!kept) return undefined;
    this.aside?.delete(key);
    this.origin = kept.origin;
    this.isNew = true;
    this.items = kept.items;
    return kept.value;
  }

  /** Whether the user would lose something with it, although the record shows nothing. */
  get isKept(): boolean {
    return [...(this.aside?.values() ?? [])].some((kept) => kept.value != null && isOfUser(kept));
  }

  /** Whether the user has answered the question before. */
  isKeptFor(question?: string): boolean {
    const kept = this.aside?.get(question);
    return !!kept && isOfUser(kept);
  }

  /** What is known of each item, as the list is now. */
  follow(records: readonly Scope[]): Answers[] {
    const { items } = this;
    if (records.length !== items.length || records.some((record, index) => record !== items[index].record)) {
      const former = matchItems(
        records,
        items.map(({ record }) => record),
      );
      this.items = records.map((record, index) => ({
        record,
        answers: items[former[index]]?.answers ?? new Answers(),
      }));
    }
    return this.items.map(({ answers }) => answers);
  }

  /** Takes over what was answered in a copy of an item, or in a new one that will be in the list. */
  learn(record: Scope, answers: Answers, former?: Scope): void {
    const known = this.items.find((item) => item.record === former);
    if (known) known.answers.takeOver(answers);
    else this.items.push({ record, answers });
  }

  /** As formulas read the list. */
  readItems(records: readonly unknown[]): unknown[] {
    const { items } = this;
    return records.map((record, index) => {
      const item = items[index];
      return item?.record === record ? item.answers.read(item.record) : record;
    });
  }

  takeOver({ origin, isNew, items, aside }: Answer): void {
    const kept = [...(aside ?? [])].map(([question, { value, ...more }]) => {
      // Whoever goes on with one of the two writes into it.
      const copy: Kept = { ...more, ...JSON.parse(JSON.stringify({ value })), items: copyItems(more.items) };
      return [question, copy] as const;
    });
    Object.assign(this, { origin, isNew, items: copyItems(items), aside: aside && new Map(kept) });
  }
}

/** Also what was stored when the form opened: nobody knows who gave it. */
const isOfUser = ({ origin }: Kept) => (origin?.giver ?? 'user') === 'user';

const copyItems = (items: readonly Item[]): Item[] =>
  items.map(({ record, answers }) => ({ record, answers: answers.copy() }));
