import { signal } from '@angular/core';

/** In pixels of the picture. */
const stride = 4;
const start = { x: 40, y: 75 };

const directions: Partial<Record<string, readonly [x: number, y: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/**
 * For who signs without a pointer: arrow keys draw while they are held, two of them at a slant. With the shift key
 * they move the pen alone.
 */
export class ArrowPen {
  private readonly place = signal(start);
  /** In pixels of the picture. */
  readonly at = this.place.asReadonly();

  private readonly held = new Set<string>();
  private hasDrawn = false;

  constructor(
    private readonly canvas: HTMLCanvasElement,
    private readonly endStroke: () => void,
  ) {
    canvas.addEventListener('keydown', (event) => this.press(event));
    canvas.addEventListener('keyup', ({ key }) => this.release(key));
    canvas.addEventListener('blur', () => this.release(...this.held));
  }

  goToStart(): void {
    this.place.set(start);
  }

  private press(event: KeyboardEvent): void {
    const { key, shiftKey, ctrlKey, altKey, metaKey } = event;
    if (!directions[key] || ctrlKey || altKey || metaKey) return;
    // The page would scroll.
    event.preventDefault();
    this.held.add(key);
    const from = this.place();
    const to = { ...from };
    for (const [x, y] of [...this.held].map((key) => directions[key]!)) {
      to.x = Math.min(Math.max(to.x + x * stride, 0), this.canvas.width);
      to.y = Math.min(Math.max(to.y + y * stride, 0), this.canvas.height);
    }
    this.place.set(to);
    if (shiftKey) return;
    this.hasDrawn = true;
    const context = this.canvas.getContext('2d')!;
    context.resetTransform();
    context.lineWidth = 2;
    context.lineCap = 'round';
    context.beginPath();
    context.moveTo(from.x, from.y);
    context.lineTo(to.x, to.y);
    context.stroke();
  }

  private release(...keys: string[]): void {
    for (const key of keys) this.held.delete(key);
    if (this.held.size || !this.hasDrawn) return;
    this.hasDrawn = false;
    this.endStroke();
  }
}
