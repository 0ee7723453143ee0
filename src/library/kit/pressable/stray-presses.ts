/** The second half of a double click comes sooner, in milliseconds. */
const haste = 500;
/** Nobody hits the same pixel twice, least of all with a thumb. */
const spreadOf = (hand?: PointerEvent) => (hand?.pointerType === 'touch' ? 24 : 8);

const parts = 'button, a, input, select, textarea, label, summary, [role], [tabindex]';

interface Press {
  at: number;
  x: number;
  y: number;
  /** As the browser tells of it. */
  event: MouseEvent;
  target: Element;
  name: string;
  /** All that there was. */
  before: Set<Element>;
}

/** A press may hit the icon of a button, and the next one its text. A label hands its press on. */
function partOf(element: Element): Element {
  const part = element.closest(parts) ?? element;
  return (part instanceof HTMLLabelElement && part.control) || part;
}

const nameOf = (element: Element) => element.ariaLabel || element.textContent.trim();

const toPress = (event: MouseEvent, { clientX, clientY }: MouseEvent, target: Element): Press => ({
  at: event.timeStamp,
  x: clientX,
  y: clientY,
  event,
  target,
  name: nameOf(target),
  before: new Set(document.querySelectorAll(parts)),
});

const isSecondHalf = (first: Press, press: Press, spread: number) =>
  press.at - first.at < haste &&
  Math.hypot(press.x - first.x, press.y - first.y) < spread &&
  press.target !== first.target;

/** The keys of a PIN are drawn anew for its repetition. A button that only moved there belongs to something else. */
const isDrawnAnew = ({ target, name, before }: Press, found: Element) =>
  target.matches('button') && found.matches('button') && !before.has(found) && nameOf(found) === name;

/** Who ticks one answer after the other means the next one, however near: all lies where it lay. */
function isNeighbour({ event, target, before }: Press, found: Element): boolean {
  const present = document.elementFromPoint(event.clientX, event.clientY);
  return before.has(found) && !!present && partOf(present) === target;
}

/**
 * A press belongs to what it was aimed at: the second half of a double click, or a second tap at the same place, counts
 * for nothing where something else has come meanwhile. Keyboards press what has the focus, wherever that is. Answers
 * what ends this rule.
 */
export function dropStrayPresses(): () => void {
  let last: Press | undefined;
  /** Where it really is: browsers move a tap to what they believe was meant. */
  let hand: PointerEvent | undefined;
  let isStray = false;
  const drop = (event: Event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  const begin = (event: MouseEvent) => {
    if (!(event.target instanceof Element)) return;
    const press = toPress(event, hand ?? event, partOf(event.target));
    isStray =
      !!last &&
      isSecondHalf(last, press, spreadOf(hand)) &&
      !isNeighbour(last, press.target) &&
      !isDrawnAnew(last, press.target);
    hand = undefined;
    if (isStray) drop(event);
    else last = press;
  };
  // A click shares the fate of the press that began it.
  const end = (event: MouseEvent) => {
    if (!event.detail) return;
    if (isStray) drop(event);
    else if (last) last.at = event.timeStamp;
  };
  const rule = new AbortController();
  const options = { capture: true, signal: rule.signal };
  addEventListener('pointerdown', (event) => event.isPrimary && (hand = event), options);
  addEventListener('mousedown', begin, options);
  addEventListener('click', end, options);
  return () => rule.abort();
}
