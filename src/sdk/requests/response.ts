import { ClientContentType } from '../api/content-types';
import { HeaderKeys } from '../api/header-keys';
import { ErrorType } from '../errors/error-type';
import { KnRequestError } from '../errors/kn-error';
import { getErrorType, getReasonPhrase, toKnownStatus } from '../errors/status';
import { isDictionary, isNotNull } from '../guards';
import type { AnswerRule } from './answers';

export async function getBody(response: Response | null | undefined): Promise<unknown> {
  const contentType = response?.headers?.get(HeaderKeys.ContentType);
  if (!response || !contentType) return undefined;
  if (contentType.includes(ClientContentType.ApplicationJson)) return readJson(response);
  if (contentType.includes(ClientContentType.ApplicationPdf)) return response.blob();
  return response.text();
}

/** Reads the body of a successful answer, and makes sure that the platform has written it. */
export async function getAnswer(
  response: Response,
  isAnswer: AnswerRule = () => !isText(response),
): Promise<unknown> {
  const body = await getBody(response);
  if ((body && isWebPage(response)) || !isAnswer(body)) throw createForeignAnswerError();
  return body;
}

/** The platform itself writes none. */
export const isWebPage = ({ headers }: Response): boolean =>
  !!headers.get(HeaderKeys.ContentType)?.includes('html');

const isText = ({ headers }: Response) => !!headers.get(HeaderKeys.ContentType)?.startsWith('text/');

/** For what a gateway, a web filter or a hotel's login page puts in the place of the platform's answer. */
export function createForeignAnswerError(): KnRequestError {
  return new KnRequestError('Something else has answered in place of the platform', ErrorType.Connection);
}

/** Passes a successful response on and fails with the error that any other one describes. */
export async function checkResponse(response: Response): Promise<Response> {
  if (response.status >= 200 && response.status < 300) return response;
  throw await getError(response);
}

/** Gateways answer so, too, while the service behind them is busy. What the platform decides, it says in JSON. */
const ambiguousStatuses = [401, 409];

export async function getError(response: Response): Promise<KnRequestError> {
  const status = toKnownStatus(response.status);
  const phrase = getReasonPhrase(status);
  const data = await getBody(response).catch(() => undefined);
  const isDecided = isDictionary(data) || !ambiguousStatuses.includes(status);
  const type = isDecided ? getErrorType(status) : ErrorType.Server;
  const message = isDictionary(data) && isNotNull(data['message']) ? data['message'] : phrase;
  return new KnRequestError(String(message), type, data, status);
}

async function readJson(response: Response): Promise<unknown> {
  try {
    return await response.json();
  } catch (error) {
    // An abort, or a connection that broke on the way.
    if (!(error instanceof SyntaxError)) throw error;
    console.warn('Response.json() threw on empty body');
    return null;
  }
}
