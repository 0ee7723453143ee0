const waiting = new Set<() => void>();
let isPressing = false;

function letGo(): void {
  if (!isPressing) return;
  isPressing = false;
  // After the click that belongs to it.
  setTimeout(() => {
    const works = [...waiting];
    waiting.clear();
    works.forEach((work) => work());
  });
}

addEventListener('pointerdown', () => (isPressing = true), { capture: true });
// A browser's own menu may take the end of a press to itself.
for (const end of ['pointerup', 'pointercancel', 'contextmenu', 'keydown'])
  addEventListener(end, letGo, { capture: true });

/** Moves nothing under a pressed pointer: a button that leaves between press and release is never clicked. */
export function onceLetGo(work: () => void): void {
  if (isPressing) waiting.add(work);
  else work();
}
