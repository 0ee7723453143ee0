import { ModalAnchorPosition, ModalPosition } from '../modal-config';

export interface Size {
  width: number;
  height: number;
}

export interface Placement {
  left: number;
  top: number;
  side: ModalPosition;
  /** Set where the room is smaller than the pop-up. */
  maxHeight?: number;
}

const { Left, Right, Top, Bottom, Center, Fit } = ModalPosition;

/** Keeps a pop-up that had to shrink off the window's edge. */
const margin = 20;

/**
 * Places a pop-up at its anchor: the first alignment that fits wins, else the side with the most room. One that stays on
 * its side does so for as long as it fits there.
 */
export function placeAtAnchor(
  anchor: DOMRectReadOnly,
  popup: Size,
  window: Size,
  position: Omit<ModalAnchorPosition, 'target'>,
  side?: ModalPosition,
): Placement {
  const alignments = candidates(position.alignmentY, [Top, Bottom, Center, Fit]);
  const vertical = verticalOf(anchor, popup, window, side ? [side, ...alignments] : alignments);
  return { left: leftOf(anchor, popup, window, position), ...vertical };
}

function leftOf(
  anchor: DOMRectReadOnly,
  popup: Size,
  window: Size,
  position: Omit<ModalAnchorPosition, 'target'>,
) {
  const lefts = candidates(position.alignmentX ?? Right, [Left, Right, Center, Fit]).map((alignment) => {
    if (alignment === Fit) return (window.width - popup.width) / 2;
    if (alignment === Center) return anchor.left + (anchor.width - popup.width) / 2;
    return alignment === Right ? anchor.right - popup.width : anchor.left;
  });
  const fitting = lefts.find((left) => left > 0 && left + popup.width < window.width);
  if (fitting !== undefined) return fitting;
  console.warn('Element to large for anchor');
  return Math.max(0, lefts.at(-1)!);
}

function verticalOf(
  anchor: DOMRectReadOnly,
  popup: Size,
  window: Size,
  alignments: readonly ModalPosition[],
): Omit<Placement, 'left'> {
  const sides = alignments.map((side) => {
    if (side === Fit) return { side, top: (window.height - popup.height) / 2, room: window.height };
    if (side === Top) return { side, top: anchor.top - popup.height, room: anchor.top };
    const top = side === Center ? anchor.top + (anchor.height - popup.height) / 2 : anchor.bottom;
    return { side, top, room: window.height - anchor.bottom };
  });
  const fitting = sides.find(({ top }) => top >= 0 && top + popup.height <= window.height);
  if (fitting) return { side: fitting.side, top: fitting.top };

  const roomiest = sides.reduce((best, side) => (side.room > best.room ? side : best));
  const { side, room } = roomiest;
  const maxHeight = room - margin;
  return { side, top: side === Top ? margin : Math.min(anchor.bottom, window.height - maxHeight), maxHeight };
}

/** A list is taken as it stands; a single wish goes before the usual ones. */
function candidates(
  wish: ModalPosition | ModalPosition[] | undefined,
  usual: ModalPosition[],
): ModalPosition[] {
  if (Array.isArray(wish)) return wish;
  return wish ? [wish, ...usual] : usual;
}
