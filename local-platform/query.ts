/*
 * Turns the query text of an address into a Query, term by term. Paging, sorting, search and
 * include are read straight from the brackets of a term; everything else has to be a condition.
 * Conditions are read by generators that call each other and offer several readings, and a caller
 * drops those that do not fit what follows. Whatever stays unreadable ends in a refusal with
 * status 400, so a returned Query is complete.
 */
import { refuse } from './http.ts';

const combinators = ['and', 'or', 'not'] as const;
const comparisons = ['eq', 'ne', 'lt', 'le', 'gt', 'ge', 'in', 'contains', 'descs', 'has', 'hasnt'] as const;

export type Condition =
  | { op: (typeof combinators)[number]; conditions: Condition[] }
  | { op: (typeof comparisons)[number]; field: string; value?: unknown };

export interface Query {
  conditions: Condition[];
  search?: string;
  sort?: { field: string; descending: boolean };
  offset: number;
  limit: number;
  include?: string[];
}

/**
 * `end` is the index of the first character after what was read, where the next reader goes on.
 */
type Step<T> = [value: T, end: number];
type Steps<T> = Generator<Step<T>>;

/** Reads the query part of an address: terms like eq(name,Ann) or sort(-name), joined by "&". */
export function parseQuery(text: string): Query {
  // Without any terms the query selects everything: no conditions, and a limit of Infinity.
  const query: Query = { conditions: [], offset: 0, limit: Infinity };
  for (const term of text.split('&').filter(Boolean)) addTerm(query, term);
  return query;
}

function addTerm(query: Query, term: string): void {
  // Ordinary keys that may stand beside the terms.
  if (/^(_format|_dlt|access_token)=/.test(term)) return;
  const [, op, inner = ''] = /^([a-z]+)\((.*)\)$/s.exec(term) ?? [];
  const numbers = inner.split(',').map((part) => Number(part.replace('number:', '')));
  if (op === 'limit' || op === 'offset') {
    // The check for an empty `inner` is needed because Number('') is 0, so "limit()" would
    // otherwise pass as limit 0.
    if (!inner || !numbers.every((number) => Number.isInteger(number) && number >= 0)) unreadable(term);
    if (op === 'limit') [query.limit, query.offset = 0] = numbers as [number, number?];
    else query.offset = numbers[0];
  } else if (op === 'sort' && /^[+-]./.test(inner)) {
    query.sort = { field: decode(inner.slice(1)), descending: inner.startsWith('-') };
  } else if (op === 'include') {
    query.include = inner.split(',').filter(Boolean).map(decode);
  } else if (op === 'q') {
    query.search = decode(inner);
  } else {
    // Of all readings, the first that reaches the end of the term counts. For
    // eq(name,a)%20%26%20b) the reading with the text "a" stops too early, so the one with "a) &
    // b" is taken. Terms such as sort(name), which fit no branch above, also land here and are
    // refused, as no condition has that operator.
    const [condition] = [...conditionAt(term, 0)].find(([, end]) => end === term.length) ?? unreadable(term);
    query.conditions.push(condition);
  }
}

function unreadable(term: string): never {
  return refuse(400, `The query term "${term}" cannot be read`);
}

/*
 * Texts keep their brackets, so where a text ends shows only when the rest fits as well. Each reader
 * therefore offers every end that it finds possible, the likeliest first.
 */
function* conditionAt(text: string, at: number): Steps<Condition> {
  const [start, op] = /^([a-z]+)\(/.exec(text.slice(at)) ?? [];
  if (!start) return;
  const inside = at + start.length;
  if (isOneOf(combinators, op)) {
    for (const [conditions, end] of listAt(text, inside, conditionAt)) {
      // "not" takes exactly one condition; "and" and "or" take one or more.
      if (text[end] === ')' && (op !== 'not' || conditions.length === 1)) yield [{ op, conditions }, end + 1];
    }
  } else if (isOneOf(comparisons, op)) {
    const [rawField] = /^[^,()&]+/.exec(text.slice(inside)) ?? [];
    if (!rawField) return;
    const field = decode(rawField);
    const next = inside + rawField.length;
    if (op === 'has' || op === 'hasnt') {
      if (text[next] === ')') yield [{ op, field }, next + 1];
    } else if (text[next] === ',') {
      for (const [value, end] of valueAt(text, next + 1, ['in', 'contains', 'descs'].includes(op))) {
        if (text[end] === ')') yield [{ op, field, value }, end + 1];
      }
    }
  }
}

function* listAt<T>(text: string, at: number, itemAt: (text: string, at: number) => Steps<T>): Steps<T[]> {
  for (const [item, end] of itemAt(text, at)) {
    // Longer lists are offered before the list that ends here. The shorter one may stop at a
    // comma, which the caller then rejects because it wants a closing bracket.
    if (text[end] === ',') {
      for (const [rest, last] of listAt(text, end + 1, itemAt)) yield [[item, ...rest], last];
    }
    yield [[item], end];
  }
}

/**
 * The order decides how brackets are understood: in(id,(a,c)) gets the list ['a', 'c'], while
 * eq(name,(x)) gets the text "(x)".
 */
function* valueAt(text: string, at: number, expectsList: boolean): Steps<unknown> {
  if (!expectsList) yield* textAt(text, at);
  // Without this, "()" would be read as a list with one empty text instead of an empty list.
  if (text.startsWith('()', at)) yield [[], at + 2];
  if (text[at] === '(') {
    for (const [items, end] of listAt(text, at + 1, textAt)) if (text[end] === ')') yield [items, end + 1];
  }
  if (expectsList) yield* textAt(text, at);
}

function* textAt(text: string, at: number): Steps<unknown> {
  const [run] = /^[^,&]*/.exec(text.slice(at)) ?? [''];
  const ends = [...run.matchAll(/\)/g)].map(({ index }) => index);
  if (text[at + run.length] === ',') ends.push(run.length);
  const isBalanced = (end: number) =>
    run.slice(0, end).split('(').length === run.slice(0, end).split(')').length;
  // Ends that leave the brackets balanced come first, so "Zoë (2)" is not cut off before its own
  // closing bracket. The others follow for texts whose brackets do not match.
  for (const end of [...ends.filter(isBalanced), ...ends.filter((end) => !isBalanced(end))]) {
    yield [typed(run.slice(0, end)), at + end];
  }
}

/**
 * The prefix is looked for before decoding, so number:7 is the number 7, while a plain 7 and
 * number%3A7 stay texts.
 */
function typed(text: string): unknown {
  if (text.startsWith('number:')) return Number(text.slice('number:'.length));
  if (text.startsWith('bool:')) return text === 'bool:true';
  return decode(text);
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return refuse(400, `"${text}" is not percent-encoded text`);
  }
}

function isOneOf<T extends string>(list: readonly T[], text: string): text is T {
  return (list as readonly string[]).includes(text);
}
