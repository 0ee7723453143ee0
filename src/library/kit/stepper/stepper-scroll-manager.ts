/** Returns the page to where it was when the stepper appeared, or brings an anchor into view. */
export class StepperScrollManager {
  private readonly scrollable?: Element;
  private readonly start: number = 0;

  constructor(
    element: Element,
    private readonly anchor?: Element | null,
  ) {
    if (anchor) return;
    this.scrollable = scrollableAround(element);
    if (this.scrollable) this.start = this.scrollable.scrollTop;
    else console.warn('StepperScrollManager: Scrollable element not found');
  }

  reset(): void {
    this.anchor?.scrollIntoView();
    if (this.scrollable) this.scrollable.scrollTop = this.start;
  }
}

function scrollableAround(element: Element | null): Element | undefined {
  for (let ancestor = element?.parentElement; ancestor; ancestor = ancestor.parentElement) {
    if (getComputedStyle(ancestor).overflowY === 'auto') return ancestor;
  }
  return undefined;
}
