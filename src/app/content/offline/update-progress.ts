export enum UpdateState {
  /** Another window may be at it, or cleans up. */
  Waiting = 'Waiting',
  Installing = 'Installing',
  /** The latest version is there, or the user may not keep it and reads from the platform. */
  Unneeded = 'Unneeded',
}

/** How far an installation is, in thousandths. */
export interface UpdateProgress {
  state: UpdateState;
  /** The name of the content version. */
  id?: string;
  total: number;
  done: number;
}

export const waiting: UpdateProgress = { state: UpdateState.Waiting, total: 1000, done: 0 };
export const unneeded: UpdateProgress = { state: UpdateState.Unneeded, total: 1000, done: 1000 };

export interface Part {
  total: number;
  done: number;
}

/** Where each stage of an installation begins and ends on the bar, in percent. */
export const stages = {
  load: [5, 20],
  store: [20, 27],
  assets: [27, 99],
} as const;

export function createUpdateProgress(
  id: string,
  [from, to]: readonly [number, number],
  part: Part = { total: 1, done: 1 },
): UpdateProgress {
  const share = part.total ? part.done / part.total : 1;
  const done = Math.min(10 * from + Math.floor(10 * (to - from) * share), 1000);
  return { state: UpdateState.Installing, id, total: 1000, done };
}
