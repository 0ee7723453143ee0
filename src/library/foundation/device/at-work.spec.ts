/*
 * Plays presses, keys and pointers to the listeners of AtWork and records which clicks still reach
 * the page. The host collects the text of what was clicked, so a dropped press shows as a missing
 * entry. Time is a counter that the presses move forward, so no case really waits. The rule
 * against stray presses holds from the first case to the last and is then switched off.
 */
import { AtWork } from './at-work';

let host: HTMLElement;
const pressed: string[] = [];
let now = 0;

/** As a browser tells of a press by hand: of a tap at the middle of what it believes was meant. */
function press(x = 5, wait = 100, pointerType = 'mouse', y = 0, target = host.firstElementChild!): void {
  // The wait is the time since the press before, counted on the invented clock.
  now += wait;
  const place = { clientX: x, clientY: y };
  // A detail of 1 marks a click made by hand; AtWork lets clicks with a detail of 0 pass
  // unexamined.
  const hand = { bubbles: true, cancelable: true, detail: 1, ...place, pointerType, isPrimary: true };
  const { left, top, width, height } = target.getBoundingClientRect();
  const middle = { clientX: left + width / 2, clientY: top + height / 2 };
  // Only the pointerdown tells where a thumb really was. The mouse events of a touch name the
  // middle of the target instead, so AtWork has to remember the place from the pointerdown.
  const told = { ...hand, ...(pointerType === 'touch' ? middle : place) };
  target.dispatchEvent(new PointerEvent('pointerdown', hand));
  // No pointerup follows, so the pointer stays down for AtWork until another primary one of its
  // type arrives.
  for (const type of ['mousedown', 'click']) {
    const event = new MouseEvent(type, told);
    // The timeStamp of an event is read-only, so an own property hides it.
    Object.defineProperty(event, 'timeStamp', { value: now });
    target.dispatchEvent(event);
  }
}

const show = (html: string) => (host.innerHTML = html);

beforeAll(() => {
  const end = AtWork.dropStrayPresses();
  host = document.body.appendChild(document.createElement('div'));
  host.addEventListener('click', ({ target }) => pressed.push((target as Element).textContent));
  return () => {
    host.remove();
    // Other specs press as fast as the machine can.
    end();
  };
});

beforeEach(() => {
  // Puts a second between the cases, so that the last press of one does not make the first of the
  // next a stray.
  now += 1000;
  pressed.length = 0;
});

// The numbers are the place and the wait of the second press; the first is at 5. A distance of 15
// still counts as the same place for a thumb, one of 45 does not.
it.each([
  ['nothing that has come meanwhile', '<button>Good</button>', 5, 100, ['Row']],
  ['what is pressed a moment later', '<button>Good</button>', 5, 600, ['Row', 'Good']],
  ['what is pressed elsewhere', '<button>Good</button>', 50, 100, ['Row', 'Good']],
  ['what was only drawn anew', '<button>Row</button>', 5, 100, ['Row', 'Row']],
  [
    'nothing that has come under a thumb, which hits less exactly',
    '<button>Good</button>',
    20,
    100,
    ['Row'],
    'touch',
  ],
  ['what a thumb presses elsewhere', '<button>Good</button>', 50, 100, ['Row', 'Good'], 'touch'],
])('presses %s', (_, html, x, wait, expected, hand = 'mouse') => {
  show('<button>Row</button>');
  press(5, 100, hand);
  show(html);
  press(x, wait, hand);
  expect(pressed).toEqual(expected);
});

it('presses no button of the next row, which has moved up', () => {
  show('<button>Delete</button><button>Delete</button>');
  press();
  host.firstElementChild!.remove();
  press();
  // The same text does not save the second press: this button already stood elsewhere, unlike the
  // Row above that was drawn anew.
  expect(pressed).toHaveLength(1);
});

it('presses nothing that the same button stands for by then', () => {
  show('<button>Delete A</button><button>Delete B</button>');
  for (const name of ['Delete B', 'Delete C']) {
    press();
    host.firstElementChild!.textContent = name;
  }
  // The second press comes 100 milliseconds after the first, when the button already reads 'Delete
  // B', and is dropped although the element is the same.
  expect(pressed).toEqual(['Delete A']);
});

it('follows a link once', () => {
  show('<a role="link">Plan</a>');
  // The link has not changed, yet the press after 100 milliseconds is dropped, while the one a
  // second later counts again.
  for (const wait of [1000, 100, 1000]) press(5, wait);
  expect(pressed).toEqual(['Plan', 'Plan']);
});

it('presses the answer below the last one, however near, but none that has only just come there', () => {
  const answer = (name: string) => `<button style="display: block">${name}</button>`;
  for (const isNew of [false, true]) {
    pressed.length = 0;
    show(answer('Good') + answer('Poor'));
    const [good, poor] = host.children;
    const { bottom } = good.getBoundingClientRect();
    // The two presses lie 4 pixels apart, on either side of the border between the answers, so
    // distance alone could not tell them apart.
    press(20, 1000, 'touch', bottom - 2);
    if (isNew) poor.outerHTML = answer('Delete');
    // The button is looked up anew, because after the replacement 'poor' is no longer in the page.
    press(20, 100, 'touch', bottom + 2, host.children[1]);
    expect(pressed).toEqual(isNew ? ['Good'] : ['Good', 'Poor']);
  }
});

it('knows of the pen that still draws when the palm beside it has lifted', () => {
  const tell = (type: string, pointerId: number, pointerType: string) =>
    dispatchEvent(new PointerEvent(type, { pointerId, pointerType, isPrimary: true }));
  // Being primary, this touch also ends one that an earlier press left down. The pen after it is
  // primary too, but of another type, so the touch stays.
  tell('pointerdown', 8, 'touch');
  tell('pointerdown', 9, 'pen');
  tell('pointerup', 8, 'touch');
  expect(AtWork.isPressing).toBe(true);
  tell('pointerup', 9, 'pen');
  expect(AtWork.isPressing).toBe(false);
});

it('hears a key that is held down only where it was pressed', () => {
  const heard: string[] = [];
  host.addEventListener('keydown', ({ target }) => heard.push((target as Element).id));
  show('<button id="send">Send</button><textarea id="remark"></textarea>');
  const press = (id: string, repeat: boolean) =>
    document
      .getElementById(id)!
      .dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat, bubbles: true, cancelable: true }));
  press('send', false);
  press('send', true);
  // The one key that goes unheard: its hold began on the button. The next press without repeat
  // starts a hold of the field's own.
  press('remark', true);
  press('remark', false);
  press('remark', true);
  expect(heard).toEqual(['send', 'send', 'remark', 'remark']);
});

it('leaves a button alone that is pressed again and again, by hand or by keyboard, and what a label hands on', () => {
  show('<button><i>1</i></button>');
  press();
  press();
  show('<label>Good<input type="checkbox"></label>');
  // A click from code stands for the keyboard here.
  (host.firstElementChild as HTMLElement).click();
  press(50);
  press(50);
  expect(host.querySelector('input')!.checked).toBe(true);
  // Two clicks on the button, then two for each of three on the label, since the checkbox's own
  // click bubbles to the host as well. Three changes leave it checked.
  expect(pressed).toHaveLength(8);
});
