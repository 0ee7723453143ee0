import { ErrorType } from '../errors/error-type';
import { KnRequestError } from '../errors/kn-error';
import { takeEarlyAnswer } from './early-requests';

/** For how long nothing has to move before somebody stops waiting, in milliseconds. */
export const patience = {
  usual: 30_000,
  /** A late answer to a renewal still brings the only refresh token that counts. */
  renewal: 120_000,
};

export interface Limits {
  /** In place of the usual patience. */
  patience?: number;
  signal?: AbortSignal;
  /** Sent before anything can come back, and nobody tells how far it is. */
  body?: BodyInit | null;
}

/**
 * Some networks swallow everything: fails as without a network when `work` neither ends nor calls `renew` for too
 * long. Its signal then tells it to stop.
 */
export async function withPatience<T>(
  work: (signal: AbortSignal, renew: () => void) => Promise<T>,
  { patience: limit = patience.usual, signal, body }: Limits = {},
): Promise<T> {
  const controller = new AbortController();
  const { promise: end, reject } = Promise.withResolvers<never>();
  const giveUp = () => {
    reject(new KnRequestError('The platform does not answer', ErrorType.Connection));
    controller.abort();
  };
  let timer = setTimeout(giveUp, limit + getSendingTime(body));
  const renew = () => {
    clearTimeout(timer);
    timer = setTimeout(giveUp, limit);
  };
  try {
    const either = signal ? AbortSignal.any([signal, controller.signal]) : controller.signal;
    return await Promise.race([work(either, renew), end]);
  } finally {
    clearTimeout(timer);
  }
}

/** Fetches an answer with its whole body, for as long as something arrives. */
export function fetchWhole(
  url: string,
  request: RequestInit,
  limits?: Omit<Limits, 'body'>,
): Promise<Response> {
  return withPatience(
    async (signal, renew) => {
      try {
        const response = await (takeEarlyAnswer(url) ?? fetch(url, { ...request, signal }));
        const reader = response.body?.getReader();
        if (!reader) return response;
        const parts: Uint8Array<ArrayBuffer>[] = [];
        for (let part = await reader.read(); !part.done; part = await reader.read()) {
          renew();
          parts.push(part.value);
        }
        // Most answers are one part, which is read at once; a blob goes by way of another process.
        return new Response(parts.length > 1 ? new Blob(parts) : parts[0], response);
      } catch (error) {
        // This is how browsers report a network that is missing or breaks off.
        throw error instanceof TypeError ? Object.assign(error, { type: ErrorType.Connection }) : error;
      }
    },
    { ...limits, body: request.body },
  );
}

/** A second for each kilobyte: a weak signal carries no more. */
function getSendingTime(body?: BodyInit | null): number {
  if (!body) return 0;
  return new Blob(body instanceof FormData ? [...body.values()] : [body as BlobPart]).size;
}
