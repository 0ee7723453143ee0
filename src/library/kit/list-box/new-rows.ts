import { AtWork } from '@library/foundation/device/at-work';

/** In milliseconds: who presses a row sooner has aimed at what stood in its place. */
const haste = 300;

const rowsIn = (list: HTMLElement) => [...list.querySelectorAll<HTMLElement>('[role=option]')];
const placeOf = (row: HTMLElement) => row.getBoundingClientRect().y;

/**
 * Call it before the rows of a list change, and what it answers once they have: those that have only just come to their
 * places take no press. Where there were none, somebody may have waited for them, with the last key or press.
 */
export function ignoreNewRows(list: HTMLElement): () => void {
  const former = new Map(rowsIn(list).map((row) => [row.textContent, placeOf(row)]));
  const isFormer = (row: HTMLElement) =>
    Math.abs(placeOf(row) - (former.get(row.textContent) ?? Infinity)) < row.offsetHeight / 2;
  return () => {
    if (!former.size && AtWork.idleTime < haste) return;
    for (const row of rowsIn(list)) if (!isFormer(row)) AtWork.ignorePresses(row, haste);
  };
}
