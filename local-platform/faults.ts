import { setTimeout as wait } from 'node:timers/promises';

/** Something that goes wrong with the next calls that match. */
export interface Fault {
  /** Any method when absent. */
  method?: string;
  /** Part of the path that the calls have in common, "*" standing for anything. */
  path: string;
  /** For how many calls; one when absent. */
  times?: number;
  /** Milliseconds before the call is looked at. */
  delay?: number;
  /** Answer with this status, and `body` when given, without doing anything. */
  status?: number;
  body?: unknown;
  /** Of a `body` that is sent as it is: a gateway's web page, say, in place of JSON. */
  contentType?: string;
  /**
   * Cut the connection: before anything was read, half-way through the body, or once the call has been
   * carried out, so that only its answer is lost.
   */
  drop?: 'before' | 'halfway' | 'after';
  /** Treat the access token of the call as expired. */
  expireToken?: boolean;
}

export class Faults {
  #faults: (Fault & { left: number })[] = [];
  #end = new AbortController();

  /** Gives back a count of the calls that it is still `left` for. */
  add(fault: Fault): { readonly left: number } {
    const added = { ...fault, left: fault.times ?? 1 };
    this.#faults.push(added);
    return added;
  }

  /** Whoever is held up goes on at once. */
  clear(): void {
    this.#faults = [];
    this.#end.abort();
    this.#end = new AbortController();
  }

  async holdUp({ delay }: Fault): Promise<void> {
    const { signal } = this.#end;
    if (delay) await wait(delay, undefined, { signal }).catch(() => undefined);
  }

  /** The first fault that is due for the call; it then counts as used once. */
  take(method: string, path: string): Fault | undefined {
    const fault = this.#faults.find(
      (one) => one.left > 0 && (!one.method || one.method === method) && fits(one.path, path),
    );
    if (fault) fault.left -= 1;
    return fault;
  }
}

/** Whether the parts between the stars occur in the path, in their order. */
function fits(pattern: string, path: string): boolean {
  let from = 0;
  return pattern.split('*').every((part) => {
    const at = path.indexOf(part, from);
    from = at + part.length;
    return at >= 0;
  });
}
