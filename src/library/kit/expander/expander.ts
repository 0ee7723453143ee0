import {
  Component,
  DestroyRef,
  ElementRef,
  booleanAttribute,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { ExpandersService, RegisteredExpander } from './expanders-service';

/**
 * A block whose header (`expanderHeader`) always shows, and whose body (`expanderBody`) the user opens and closes.
 * Its class `large` or `small` sets the size of the header's text.
 */
@Component({
  selector: 'kn-expander',
  template: `
    <ng-content select="[expanderHeader]" />
    <div class="body" [class.closed]="!isOpen()"><ng-content select="[expanderBody]" /></div>
  `,
  styleUrl: './expander.css',
})
export class Expander implements RegisteredExpander {
  readonly isExpanded = input(true, { transform: (value: unknown) => value === true || value === 'true' });
  /** Puts the button after the header's content, as one of its actions. */
  readonly actionBtn = input(false, { transform: booleanAttribute });
  readonly isExpandedChange = output<boolean>();

  readonly isOpen = linkedSignal(() => this.isExpanded());
  readonly element: Element = inject(ElementRef).nativeElement;

  private readonly inner = new Set<Expander>();

  constructor() {
    const outer = inject(Expander, { optional: true, skipSelf: true });
    const expanders = inject(ExpandersService, { optional: true });
    outer?.inner.add(this);
    expanders?.register(this);
    inject(DestroyRef).onDestroy(() => {
      outer?.inner.delete(this);
      expanders?.deregister(this);
    });
  }

  expand(): void {
    this.set(true);
  }

  collapse(): void {
    this.set(false);
  }

  toggle(): void {
    this.set(!this.isOpen());
  }

  /** With every expander inside it. */
  expandAll(): void {
    this.expand();
    for (const expander of this.inner) expander.expandAll();
  }

  collapseAll(): void {
    this.collapse();
    for (const expander of this.inner) expander.collapseAll();
  }

  private set(isOpen: boolean): void {
    this.isOpen.set(isOpen);
    this.isExpandedChange.emit(isOpen);
  }
}
