import { Directive, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, map, startWith } from 'rxjs';

/** Marks a list beside which the detail of a child route is open. */
@Directive({ selector: '[knMasterDetail]', host: { '[class.master-detail]': 'hasDetail()' } })
export class MasterDetail {
  private readonly route = inject(ActivatedRoute);
  private readonly navigations = inject(Router).events.pipe(
    filter((event) => event instanceof NavigationEnd),
  );

  protected readonly hasDetail = toSignal(
    this.navigations.pipe(
      startWith(undefined),
      map(() => this.route.children.length > 0),
    ),
  );
}
