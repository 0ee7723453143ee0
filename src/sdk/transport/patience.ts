import { ErrorType } from '../errors/error-type';
import { KnRequestError } from '../errors/kn-error';
import { takeEarlyAnswer } from './early-requests';

/** The times that requests may take: for how long nothing has to move before somebody stops waiting, in milliseconds. */
export const patience = {
  usual: 30_000,
  /** Where something else serves, or little is lost without the answer. */
  dispensable: 5000,
  /** Somebody is held up until then, and goes on without it. */
  blocking: 10_000,
  /** A late answer to a renewal still brings the only refresh token that counts. */
  renewal: 120_000,
  /** For a count or a report the platform reads all records before it answers. */
  summary: 120_000,
  /** The platform works through a whole list of new users before it answers. */
  userList: 300_000,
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
 * long. Its signal then tells it to stop. With `renew` goes how much is said to have been sent, by each that shares the
 * line.
 */
export async function withPatience<T>(
  work: (signal: AbortSignal, renew: (sent?: Iterable<number>) => void) => Promise<T>,
  { patience: limit = patience.usual, signal, body }: Limits = {},
): Promise<T> {
  const controller = new AbortController();
  const { promise: end, reject } = Promise.withResolvers<never>();
  const giveUp = () => {
    reject(new KnRequestError('The platform does not answer', ErrorType.Connection));
    controller.abort();
  };
  let timer = setTimeout(giveUp, limit + getSendingTime(body));
  const renew = (sent: Iterable<number> = []) => {
    clearTimeout(timer);
    timer = setTimeout(giveUp, limit + getBufferedTime(sent));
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

/**
 * Browsers call sent what the system has taken over. Up to a megabyte of it may still lie in the device, which a weak
 * signal takes off it with 4 kB a second.
 */
const getBufferedTime = (sent: Iterable<number>) =>
  [...sent].reduce((time, one) => time + Math.min(one, 1_000_000) / 4, 0);

/** A second for each kilobyte: a weak signal carries no more. */
function getSendingTime(body?: BodyInit | null): number {
  if (!body) return 0;
  return new Blob(body instanceof FormData ? [...body.values()] : [body as BlobPart]).size;
}
