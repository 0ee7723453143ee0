import { isDictionary, isStringNotEmpty } from '../guards';
import { ensureKnRequestError } from './ensure-error';
import { ErrorType } from './error-type';

/** What a failure says of the next try. Only a refusal is final. */
export type FailureJudgement = 'refused' | 'busy' | 'out of reach';

/** Statuses that say "not now": no right yet, too slow, overtaken, too often. */
const passingStatuses = [401, 408, 409, 429];

const tooLarge = 413;

/** So it may answer to an outdated token. */
const isPlainText = (text: string) => !text.trimStart().startsWith('<');

/** Kinds of failures that no further try mends, also where no request was made. */
const finalTypes = [ErrorType.Validation, ErrorType.NotFound, ErrorType.Forbidden];

export function judgeFailure(failure: unknown): FailureJudgement {
  const { type, code, data } = ensureKnRequestError(failure);
  if (code === undefined) return finalTypes.includes(type) ? 'refused' : 'out of reach';
  // Gateways say this too, and the request grows no smaller.
  if (code === tooLarge) return 'refused';
  // The platform explains itself in JSON: a text is the web page of a gateway, a web filter or a hotel.
  if (isStringNotEmpty(data) && !(code === 401 && isPlainText(data))) return 'out of reach';
  return code >= 400 && code < 500 && !passingStatuses.includes(code) ? 'refused' : 'busy';
}

/** Whether the platform itself says that there is no such record: gateways say 404 too, and HEAD brings no words. */
export function isGone(failure: unknown): boolean {
  const { code, data } = ensureKnRequestError(failure);
  return code === 404 && isDictionary(data);
}

/**
 * Whether the platform lets the user in no more. To be asked of the session's own requests alone: the renewal, the
 * user with the permissions, the navigation. Gateways say the same in other words while the platform starts anew.
 */
export function endsSession(failure: unknown, statuses = [401, 403]): boolean {
  const { code = 0, data } = ensureKnRequestError(failure);
  return statuses.includes(code) && isDictionary(data);
}
