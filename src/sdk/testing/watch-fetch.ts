import { onTestFinished, vi } from 'vitest';

type Answer = (request: Request, send: () => Promise<Response>) => Response | Promise<Response>;

/** Notes every request of a test and lets it answer in place of the platform. */
export function watchFetch(answer: Answer = (_, send) => send()) {
  const fetch = globalThis.fetch;
  const requests: Request[] = [];
  const spy = vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const request = new Request(input, init);
    requests.push(request.clone());
    return answer(request, () => fetch(input, init));
  });
  const stop = () => spy.mockRestore();
  onTestFinished(stop);
  return {
    requests,
    stop,
    to: (path: string) => requests.filter(({ url }) => new URL(url).pathname === path),
  };
}

export const json = (body: unknown, status = 200) => Response.json(body, { status });

/** What a gateway, a web filter or a hotel's login page answers in place of the platform. */
export const html = (status = 200) =>
  new Response('<title>Welcome</title>', { status, headers: { 'Content-Type': 'text/html' } });

/** What `fetch` fails with when there is no network. */
export const noNetwork = () => Promise.reject(new TypeError('Failed to fetch'));
