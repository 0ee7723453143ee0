import { RuntimeField } from '@library/data/runtime-definition';
import { Scope } from '../scope/scope';
import type { FieldNode } from './field-node';

/** Who gave an answer. Nobody is named for what the record held when the form opened. */
export interface Origin {
  giver: 'user' | 'rule' | 'onlyOption';
  /** Whose rule it was: another question for the same answer has rules of its own. */
  question?: RuntimeField;
}

/** What a form knows of one member of a record beside the value. */
export class Answer {
  /** The fields that show it: a form may ask for an answer in several ways. */
  readonly holders = new Set<FieldNode>();
  origin?: Origin;
}

const answers = new WeakMap<Scope, Map<string, Answer>>();

export function answerIn(record: Scope, identifier: string): Answer {
  const byName = answers.get(record) ?? new Map<string, Answer>();
  const answer = byName.get(identifier) ?? new Answer();
  answers.set(record, byName.set(identifier, answer));
  return answer;
}
