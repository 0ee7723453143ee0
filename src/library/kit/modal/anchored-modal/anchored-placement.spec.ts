/*
 * Checks placeAtAnchor with bare rectangles in a window of 400 by 600, so no pop-up has to be
 * drawn. The table covers one call at a time; the last test passes the former side back in, as for
 * a pop-up that is placed again.
 */
import { ModalPosition } from '../modal-config';
import { placeAtAnchor } from './anchored-placement';

const window = { width: 400, height: 600 };
const { Left, Bottom, Top } = ModalPosition;

it.each([
  [
    'below, left edges aligned',
    [50, 100],
    [200, 150],
    { alignmentX: Left, alignmentY: Bottom },
    { left: 50, top: 140, side: Bottom },
  ],
  [
    'above when there is no room below',
    [50, 500],
    [200, 150],
    { alignmentY: [Bottom, Top] },
    { left: 50, top: 350, side: Top },
  ],
  [
    'moved left when it would leave the window',
    [250, 100],
    [200, 150],
    { alignmentX: Left, alignmentY: Bottom },
    { left: 150, top: 140, side: Bottom },
  ],
  [
    'shrunk on the side with more room',
    [50, 200],
    [200, 900],
    { alignmentX: Left, alignmentY: [Bottom, Top] },
    { left: 50, top: 240, side: Bottom, maxHeight: 340 },
  ],
] as const)('places a pop-up %s', (_, [x, y], [width, height], position, expected) => {
  // Every anchor is 100 by 40. In the shrinking case it ends at 240, which leaves 360 below
  // against 200 above; less the margin of 20 that gives 340.
  const anchor = new DOMRect(x, y, 100, 40);
  expect(placeAtAnchor(anchor, { width, height }, window, position as never)).toEqual(expected);
});

it('leaves a pop-up that gets smaller on its side', () => {
  const anchor = new DOMRect(50, 400, 100, 40);
  const sideOf = (height: number, former?: typeof Top) =>
    placeAtAnchor(anchor, { width: 200, height }, window, { alignmentY: [Bottom, Top] }, former).side;
  // At 300 high, below would end at 740, so it goes above. At 100 both sides fit, and only the
  // former side keeps it there.
  expect([sideOf(300), sideOf(100, Top), sideOf(100)]).toEqual([Top, Top, Bottom]);
});
