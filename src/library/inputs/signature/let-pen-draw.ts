import type SignaturePad from 'signature_pad';

/** A hand that only rests has moved no further, in points of its stroke. */
const longestRest = 3;

/** The palm often comes down before the pen, and the pad draws with one at a time: what rests makes way. */
export function letPenDraw(pad: SignaturePad, canvas: HTMLCanvasElement): void {
  let last: PointerEvent | undefined;
  const begin = (event: PointerEvent) => {
    const length = pad.toData().at(-1)?.points.length ?? 0;
    const isPalm = last?.pointerType === 'touch' && (event.pointerType === 'pen' || length < longestRest);
    // A pointer that moves without being pressed has ended its stroke.
    if (isPalm) dispatchEvent(new PointerEvent('pointermove', { pointerId: last!.pointerId }));
    last = event;
  };
  canvas.addEventListener('pointerdown', begin, { capture: true });
}
