import { isDictionary, isDictionaryOfType, isNotNull, isNumber, isStringNotEmpty } from '../guards';

export type AnswerRule = (body: unknown) => boolean;

const withMember =
  (key: string): AnswerRule =>
  (body) =>
    isDictionary(body) && isNotNull(body[key]);

/**
 * The least that the platform promises of each kind of answer. Gateways and maintenance pages speak JSON too: whatever
 * does not keep the promise counts as a failure of the connection, before it can take the place of something real.
 */
export const answers = {
  list: Array.isArray as AnswerRule,
  /** A stored record, whatever it holds. */
  record: withMember('id'),
  /** Of a form, a table, a view, a collection or a bucket. */
  definition: (body: unknown) => isDictionary(body) && ('identifier' in body || 'fields' in body),
  count: (body: unknown) => isNumber(body) || isStringNotEmpty(body),
  /** Of descriptions by their names. */
  dictionary: (body: unknown) => isDictionaryOfType(body, isDictionary),
  object: isDictionary as AnswerRule,
  withMember,
  /** Whoever asks does not read the answer. */
  none: () => true,
};
