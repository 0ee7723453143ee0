import { Service } from '@angular/core';

export interface RegisteredExpander {
  readonly element: Element;
  expand(): void;
  collapse(): void;
}

/** Opens or closes the expanders of a page together. A page that wants this provides it. */
@Service({ autoProvided: false })
export class ExpandersService {
  private readonly expanders = new Set<RegisteredExpander>();

  register(expander: RegisteredExpander): void {
    this.expanders.add(expander);
  }

  deregister(expander: RegisteredExpander): void {
    this.expanders.delete(expander);
  }

  /** All of them, or those inside an element. */
  expandAll(element?: Element): void {
    for (const expander of this.within(element)) expander.expand();
  }

  /** Those that an element stands in. */
  expandAround(element: Element): void {
    for (const expander of this.expanders) if (expander.element.contains(element)) expander.expand();
  }

  collapseAll(element?: Element): void {
    for (const expander of this.within(element)) expander.collapse();
  }

  private within(element?: Element): RegisteredExpander[] {
    return [...this.expanders].filter((expander) => !element || element.contains(expander.element));
  }
}
