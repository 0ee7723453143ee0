/** The second half of a double click comes sooner, in milliseconds. */
const haste = 500;
/** Nobody hits the same pixel twice, least of all with a thumb. */
const spreadOf = ({ pointerType }: Partial<PointerEvent>) => (pointerType === 'touch' ? 24 : 8);

const parts = 'button, a, input, select, textarea, label, summary, [role], [tabindex]';

/** By hand: a keyboard presses what has the focus, wherever that is. */
export interface Press {
  at: number;
  /** Where the hand was: browsers move a tap to what they believe was meant. */
  x: number;
  y: number;
  spread: number;
  /** As the browser tells of it. */
  event: MouseEvent;
  target: Element;
  /** A list draws its rows with the elements of the former ones. */
  name: string;
  /** All that there was. */
  before: Set<Element>;
}

/** A press may hit the icon of a button, and the next one its text. A label hands its press on. */
function partOf(element: Element): Element {
  const part = element.closest(parts) ?? element;
  return (part instanceof HTMLLabelElement && part.control) || part;
}

export const nameOf = (element: Element) => element.ariaLabel || element.textContent.trim();

export function toPress(event: MouseEvent, hand: MouseEvent = event): Press {
  const target = partOf(event.target as Element);
  return {
    at: event.timeStamp,
    x: hand.clientX,
    y: hand.clientY,
    spread: spreadOf(hand),
    event,
    target,
    name: nameOf(target),
    before: new Set(document.querySelectorAll(parts)),
  };
}

const isSecondHalf = (press: Press, last: Press) =>
  press.at - last.at < haste && Math.hypot(press.x - last.x, press.y - last.y) < press.spread;

/** As with the buttons of a number. Who double-clicks a link wants one window, one page or one file. */
const isPressedAgain = ({ target, name }: Press, last: Press) =>
  target === last.target && name === last.name && !target.matches('a');

/** The keys of a PIN are drawn anew for its repetition. A button that only moved there belongs to something else. */
const isDrawnAnew = ({ target, name }: Press, last: Press) =>
  target.matches('button') && last.target.matches('button') && !last.before.has(target) && name === last.name;

/** Who ticks one answer after the other means the next one, however near: all lies where it lay. */
function isNeighbour({ target }: Press, last: Press): boolean {
  const present = document.elementFromPoint(last.event.clientX, last.event.clientY);
  const isUnchanged = !!present && partOf(present) === last.target && nameOf(last.target) === last.name;
  return isUnchanged && target !== last.target && last.before.has(target);
}

/**
 * The second half of a double click, or a second tap at the same place, where something else has come meanwhile, or
 * where one is enough.
 */
export const isStray = (press: Press, last: Press): boolean =>
  isSecondHalf(press, last) &&
  !isPressedAgain(press, last) &&
  !isNeighbour(press, last) &&
  !isDrawnAnew(press, last);
