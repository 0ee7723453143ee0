/*
 * Holds the table of HTTP statuses that the error family knows, and derives a reason phrase and an
 * `ErrorType` from a status. A raw status should pass through `toKnownStatus` first, which
 * replaces unlisted ones from 500 up, before its phrase is looked up. The table also decides which
 * codes `ensureKnRequestError` keeps from foreign errors, so adding or removing a row changes more
 * than a message.
 */
import { ErrorType } from './error-type';

/**
 * `Partial` makes each lookup possibly undefined, which forces `getReasonPhrase` to deal with a
 * missing row.
 */
const reasonPhrases: Partial<Record<number, string>> = {
  100: 'Continue',
  101: 'Switching Protocols',
  102: 'Processing',
  103: 'Early Hints',
  200: 'OK',
  201: 'Created',
  202: 'Accepted',
  203: 'Non Authoritative Information',
  204: 'No Content',
  205: 'Reset Content',
  206: 'Partial Content',
  207: 'Multi-Status',
  300: 'Multiple Choices',
  301: 'Moved Permanently',
  302: 'Moved Temporarily',
  303: 'See Other',
  304: 'Not Modified',
  305: 'Use Proxy',
  307: 'Temporary Redirect',
  308: 'Permanent Redirect',
  400: 'Bad Request',
  401: 'Unauthorized',
  402: 'Payment Required',
  403: 'Forbidden',
  404: 'Not Found',
  405: 'Method Not Allowed',
  406: 'Not Acceptable',
  407: 'Proxy Authentication Required',
  408: 'Request Timeout',
  409: 'Conflict',
  410: 'Gone',
  411: 'Length Required',
  412: 'Precondition Failed',
  413: 'Request Entity Too Large',
  414: 'Request-URI Too Long',
  415: 'Unsupported Media Type',
  416: 'Requested Range Not Satisfiable',
  417: 'Expectation Failed',
  418: "I'm a teapot",
  419: 'Insufficient Space on Resource',
  420: 'Method Failure',
  421: 'Misdirected Request',
  422: 'Unprocessable Entity',
  423: 'Locked',
  424: 'Failed Dependency',
  426: 'Upgrade Required',
  428: 'Precondition Required',
  429: 'Too Many Requests',
  431: 'Request Header Fields Too Large',
  451: 'Unavailable For Legal Reasons',
  500: 'Internal Server Error',
  501: 'Not Implemented',
  502: 'Bad Gateway',
  503: 'Service Unavailable',
  504: 'Gateway Timeout',
  505: 'HTTP Version Not Supported',
  507: 'Insufficient Storage',
  511: 'Network Authentication Required',
};

/**
 * The number is turned into a property key, so 404 is found and 460 is not.
 */
export function isKnownStatus(status: number): boolean {
  return status in reasonPhrases;
}

/**
 * Throws instead of inventing a phrase, so callers must expect an error for a status such as 460.
 */
export function getReasonPhrase(status: number): string {
  const phrase = reasonPhrases[status];
  if (!phrase) throw new Error(`Status code does not exist: ${status}`);
  return phrase;
}

/** Delivery networks have statuses of their own for a service that does not answer them. */
export function toKnownStatus(status: number): number {
  // 522 becomes 502 and 503 stays. An unlisted 460 stays as well, and `getReasonPhrase` then
  // throws on it.
  return status >= 500 && !isKnownStatus(status) ? 502 : status;
}

export function getErrorType(status: number): ErrorType {
  // Comes before the switch, so statuses from 500 up count as server failures, listed or not.
  if (status >= 500) return ErrorType.Server;
  switch (status) {
    case 400:
      return ErrorType.Validation;
    case 401:
      return ErrorType.Unauthorized;
    case 403:
      return ErrorType.Forbidden;
    case 404:
      return ErrorType.NotFound;
    case 409:
      return ErrorType.Conflict;
    // Statuses such as 413 and 429 have no kind of their own; tell them apart by the code.
    default:
      return ErrorType.Unknown;
  }
}
