import { Press, isStray, nameOf, toPress } from './press';
import { SystemPrompts } from './system-prompts';

/** Who dictates, drops a file or speaks to the device presses no key. */
const acts = ['pointerdown', 'click', 'keydown', 'input', 'wheel', 'drop'];

/** A field that only shows a choice opens the window where one chooses. */
const openers = '[aria-haspopup=dialog]';
/** kn-pressable: opens something, though it is a row or a cell. */
const buttons = `button, a[href], summary, .kn-pressable, [role=button], [role=listbox], [role=tab], [role^=menuitem], ${openers}`;

const fields = 'input, textarea, select, [contenteditable]';

const isButton = (target: EventTarget | null) => target instanceof Element && !!target.closest(buttons);

/** Who walks through the fields by keyboard asks nothing of a button on the way. */
const asks = ({ type, target, key }: Event & { key?: string }) =>
  // Escape leaves, wherever it is pressed, and Enter picks from the list of a field.
  key === 'Escape' ||
  (key === 'Enter' && (target as Element).matches?.('input[aria-expanded=true]')) ||
  ((type === 'click' || (type === 'keydown' && key !== 'Tab')) && isButton(target));

/** The click that belongs to a press comes with its end; that of a tap takes the browser a moment, in milliseconds. */
const tapToClick = 50;

let uses = 0;
let usedAt = -Infinity;
let typedAt = -Infinity;
let hasAsked = false;
let isWalking = false;
/** The type of each pointer that is down, by its id: a palm may lift while the pen still draws. */
const pressed = new Map<number, string>();
const waiting = new Set<() => void>();
const ignoring = new WeakMap<Element, ReturnType<typeof setTimeout>>();
/** Where it really is: browsers move a tap to what they believe was meant. */
let hand: PointerEvent | undefined;
let lastPress: Press | undefined;
/** Where a key went down that is still held. */
let held: { target: EventTarget | null; name?: string } | undefined;
let dropsStray = false;
let isDropped = false;

function use(event?: Event): void {
  uses += 1;
  usedAt = performance.now();
  // A double click begins a second press while what the first has opened is still on its way.
  if (event?.type !== 'pointerdown' || !isButton(event.target)) hasAsked = !!event && asks(event);
  if (event?.type === 'keydown' && (event.target as Element).matches?.(fields)) typedAt = usedAt;
  isWalking = event?.type === 'keydown' && (event as KeyboardEvent).key === 'Tab';
}

/** Some open as soon as they are reached. */
function arrive({ target }: Event): void {
  if (isWalking && (target as Element).matches(openers)) hasAsked = true;
}

/** In milliseconds; while something is pressed, nobody knows. */
const untilRest = () => (pressed.size ? AtWork.rest : usedAt + AtWork.rest - performance.now());

function letGo(event: Event): void {
  if (!pressed.size) return;
  const { pointerId, pointerType } = event as Partial<PointerEvent>;
  if (pointerId === undefined) pressed.clear();
  else pressed.delete(pointerId);
  if (pressed.size) return;
  setTimeout(
    () => {
      if (pressed.size) return;
      const works = [...waiting];
      waiting.clear();
      works.forEach((work) => work());
    },
    pointerType === 'touch' ? tapToClick : 0,
  );
}

function pointTo(event: PointerEvent): void {
  const { pointerId, pointerType, isPrimary } = event;
  // The first of its type: where another still seems to be down, nobody has told of its end.
  if (isPrimary) for (const [id, type] of pressed) if (type === pointerType) pressed.delete(id);
  pressed.set(pointerId, pointerType);
  isDropped = false;
  if (isPrimary) hand = event;
}

function drop(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

function press(event: MouseEvent): void {
  if (!(event.target instanceof Element)) return;
  const next = toPress(event, hand);
  hand = undefined;
  isDropped = dropsStray && !!lastPress && isStray(next, lastPress);
  if (isDropped) drop(event);
  else lastPress = next;
}

/** A click shares the fate of the press that began it. */
function click(event: MouseEvent): void {
  if (!event.detail) return;
  if (isDropped) drop(event);
  else if (lastPress) lastPress.at = event.timeStamp;
}

/** Held a little too long, it would go on pressing whatever comes, or write into it. */
function holdKey(event: KeyboardEvent): void {
  const { key, repeat, target } = event;
  if (key !== 'Enter' && key !== ' ') return;
  const name = isButton(target) ? nameOf(target as Element) : undefined;
  if (!repeat) held = { target, name };
  else if (held?.target !== target || held.name !== name) drop(event);
}

addEventListener('keydown', holdKey, { capture: true });
addEventListener('pointerdown', pointTo, { capture: true });
addEventListener('mousedown', press, { capture: true });
addEventListener('click', click, { capture: true });
// On the document, where no press arrives that counts for nothing.
for (const act of acts) document.addEventListener(act, use, { capture: true, passive: true });
document.addEventListener('focusin', arrive, { capture: true });
// The browser's own buttons ask, too, as whether to leave what was typed.
addEventListener('popstate', () => (hasAsked = true));
SystemPrompts.opened.subscribe(() => use());
// A browser's own menu may take the end of a press to itself.
for (const end of ['pointerup', 'pointercancel', 'contextmenu', 'keydown'])
  addEventListener(end, letGo, { capture: true });
// Nobody tells of a mouse that was let go while it dragged something, or over a question of the browser.
addEventListener('pointermove', (event) => event.buttons || letGo(event), { capture: true, passive: true });

/**
 * The one place that knows whether somebody is typing, pressing or drawing, what was pressed, and what stood there.
 * Whatever comes unasked looks here first: it takes no focus, no key, and no place under the finger.
 */
export const AtWork = {
  /** Whoever does nothing for so long looks up, in milliseconds. */
  rest: 3000,
  /** Between two keys of somebody who is typing, in milliseconds. */
  pause: 700,

  get isPressing(): boolean {
    return pressed.size > 0;
  },

  /** Milliseconds since the last key or press. */
  get idleTime(): number {
    return performance.now() - usedAt;
  },

  /** How often somebody has done anything with the page. */
  get uses(): number {
    return uses;
  },

  /**
   * The last thing that the user did was to press a button or a link, by hand or by keyboard, or to go back: what opens
   * is the answer.
   */
  get hasAsked(): boolean {
    return hasAsked;
  },

  /** Moves nothing under a pressed pointer: a button that leaves between press and release is never clicked. */
  onceLetGo(work: () => void): void {
    if (pressed.size) waiting.add(work);
    else work();
  },

  /** For what moves the page: once nobody is at work. Answers what takes it back. */
  onceAtRest(work: () => void): () => void {
    let timer: ReturnType<typeof setTimeout>;
    const look = () => {
      const left = untilRest();
      if (left > 0) timer = setTimeout(look, left);
      else work();
    };
    look();
    return () => clearTimeout(timer);
  },

  /**
   * A press belongs to what it was aimed at: one that follows at once counts for nothing where something else has come
   * meanwhile. Answers what ends this rule.
   */
  dropStrayPresses(): () => void {
    dropsStray = true;
    return () => (dropsStray = false);
  },

  /** A finger on its way to what lay there a moment ago presses nothing of what has come in its place. */
  ignorePresses(element: HTMLElement, time: number): void {
    clearTimeout(ignoring.get(element));
    element.style.pointerEvents = 'none';
    ignoring.set(
      element,
      setTimeout(() => element.style.removeProperty('pointer-events'), time),
    );
  },

  /** Keys that go on with what was typed in a field count for nothing, until the first pause. Answers what ends it sooner. */
  ignoreTyping(): () => void {
    const end = new AbortController();
    if (performance.now() - typedAt > AtWork.rest) return () => undefined;
    const finish = () => end.abort();
    let timer = setTimeout(finish, AtWork.pause);
    const ignore = (event: Event) => {
      drop(event);
      clearTimeout(timer);
      timer = setTimeout(finish, AtWork.pause);
    };
    addEventListener('keydown', ignore, { capture: true, signal: end.signal });
    return finish;
  },
};
