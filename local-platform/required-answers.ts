import { createContext, runInContext } from 'node:vm';
import type { Field } from './content/shapes.ts';

type Answers = Record<string, unknown>;

interface Step {
  action: string;
  isGranted: (roles?: string) => boolean;
}

/**
 * The questions that an action wants answered and that the answers leave open; a form asks only what it shows.
 * The answers have a member for each field of the form, since conditions name them.
 */
export function* unanswered(fields: Field[], answers: Answers, step: Step): Generator<Field> {
  const scope = createContext({ ...answers });
  const isAsked = ({ visibleTo, showIf, showOn }: Field) =>
    step.isGranted(visibleTo) && (!showOn || showOn === step.action) && (!showIf || isMet(showIf, scope));

  function* search(fields: Field[]): Generator<Field> {
    for (const field of fields.filter(isAsked)) {
      const { type, identifier = '', isRequired, isReadOnly, fields: inner = [] } = field;
      const answer = answers[identifier];
      if (isRequired && !isReadOnly && !seenOnly.includes(type) && isEmpty(answer)) yield field;
      if (type !== 'Repeat') yield* search(inner);
      else {
        for (const item of (answer ?? []) as Answers[]) {
          yield* unanswered(inner, { ...answers, ...noAnswers(inner), ...item }, step);
        }
      }
    }
  }
  yield* search(fields);
}

/** Where these are required, they want to be looked at. */
const seenOnly = ['Carousel', 'Stepper', 'Step'];

export function noAnswers(fields: Field[]): Answers {
  return Object.fromEntries(fields.map(({ identifier = '' }) => [identifier, null]));
}

/** What needs more than answers to decide is not asked for. */
function isMet(condition: string, scope: object): boolean {
  try {
    return Boolean(runInContext(`(${condition})`, scope));
  } catch {
    return false;
  }
}

function isEmpty(answer: unknown): boolean {
  return [null, undefined, ''].includes(answer as null) || (Array.isArray(answer) && !answer.length);
}
