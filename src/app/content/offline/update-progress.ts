/** How far an installation is, in thousandths. */
export interface UpdateProgress {
  /** The name of the content version. */
  id?: string;
  total: number;
  done: number;
}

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
  { total, done }: Part = { total: 1, done: 1 },
): UpdateProgress {
  const part = total ? done / total : 1;
  return { id, total: 1000, done: Math.min(10 * from + Math.floor(10 * (to - from) * part), 1000) };
}
