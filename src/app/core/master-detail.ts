import { Directive, ElementRef, Injector, afterNextRender, effect, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, map, startWith } from 'rxjs';

/** A list lies beneath the detail that a child route opens over it. */
@Directive({ selector: '[knMasterDetail]', host: { '[class.kn-beneath]': 'hasDetail()' } })
export class MasterDetail {
  private readonly route = inject(ActivatedRoute);
  private readonly navigations = inject(Router).events.pipe(
    filter((event) => event instanceof NavigationEnd),
  );

  readonly hasDetail = toSignal(
    this.navigations.pipe(
      startWith(undefined),
      map(() => this.route.children.length > 0),
    ),
  );

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const injector = inject(Injector);
    let left: Element | null = null;
    // Whoever comes back by the keyboard goes on from where the detail was opened.
    const returnFocus = () => {
      if (document.activeElement?.contains(host))
        (left as HTMLElement | null)?.focus({ preventScroll: true });
    };
    effect(() => {
      if (this.hasDetail()) left = host.contains(document.activeElement) ? document.activeElement : null;
      else if (left) afterNextRender(returnFocus, { injector });
    });
  }
}
