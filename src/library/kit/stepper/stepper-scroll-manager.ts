import { aimAt } from '../panel/aim-at';
import { areaAround } from '../panel/areas';

/** Returns the page to where it was when the stepper appeared, or brings an anchor into view. */
export class StepperScrollManager {
  private readonly scrollable?: Element;
  private readonly start: number = 0;

  constructor(
    element: Element,
    private readonly anchor?: HTMLElement | null,
  ) {
    if (anchor) return;
    this.scrollable = areaAround(element);
    if (this.scrollable) this.start = this.scrollable.scrollTop;
    else console.warn('StepperScrollManager: Scrollable element not found');
  }

  reset(): void {
    if (this.anchor) aimAt(this.anchor);
    if (this.scrollable) this.scrollable.scrollTop = this.start;
  }
}
