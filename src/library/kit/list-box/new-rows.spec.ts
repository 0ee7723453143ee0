/*
 * Checks which rows a finger can pick just after a list has changed, by drawing the next rows
 * between the two steps of ignoreNewRows on a faked clock.
 */
import { ignoreNewRows } from './new-rows';

let list: HTMLElement;

/**
 * The fixed height settles each place: Cora moves from 40 to 0, more than the half row allowed.
 */
const show = (names: string[]) =>
  (list.innerHTML = names.map((name) => `<div role="option" style="height: 40px">${name}</div>`).join(''));
const press = () => list.dispatchEvent(new MouseEvent('click', { bubbles: true }));
/** What a finger can pick. */
const open = () =>
  [...list.children]
    .filter((row) => getComputedStyle(row).pointerEvents !== 'none')
    .map((row) => row.textContent);

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  list = document.body.appendChild(document.createElement('div'));
  return () => {
    list.remove();
    vi.useRealTimers();
  };
});

// The number is the time since the last press, on either side of the 300 ms limit.
it.each<[string, string[], string[], number, string[]]>([
  ['a row that still stands where it stood', ['Ada', 'Cora'], ['Ada', 'Bo'], 0, ['Ada']],
  ['no row that has moved up', ['Ada', 'Cora'], ['Cora'], 0, []],
  ['what the last key has asked for', [], ['Ada', 'Cora'], 200, ['Ada', 'Cora']],
  ['nothing that opens late', [], ['Ada', 'Cora'], 400, []],
])('lets a finger pick %s', (_, former, next, wait, expected) => {
  show(former);
  press();
  vi.advanceTimersByTime(wait);
  const ignore = ignoreNewRows(list);
  show(next);
  ignore();
  expect(open()).toEqual(expected);
  vi.advanceTimersByTime(300);
  expect(open()).toEqual(next);
});
