import { ClientHeaders } from './client-headers';
import type { ConnectionOptions } from './connection-options';

/** The start page's own script and the application are two programs, which meet on the page. */
const page = globalThis as { korvaneEarlyAnswers?: Map<string, Promise<Response>> };

/** Sends what the application will ask for before it has arrived; signed for the platform, or else bare. */
export function askEarly(url: string, platform?: ConnectionOptions): void {
  const send = async () => {
    const headers = platform && (await new ClientHeaders(platform).getSigned({ method: 'GET', url }));
    return fetch(url, { headers });
  };
  const answer = send();
  // Whoever takes it tells of a failure.
  answer.catch(() => undefined);
  page.korvaneEarlyAnswers ??= new Map();
  page.korvaneEarlyAnswers.set(url, answer);
}

/** Serves once: who asks again wants to know what is new. */
export function takeEarlyAnswer(url: string): Promise<Response> | undefined {
  const answer = page.korvaneEarlyAnswers?.get(url);
  page.korvaneEarlyAnswers?.delete(url);
  return answer;
}
