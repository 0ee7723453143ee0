import { Component, booleanAttribute, input } from '@angular/core';
import { Params, RouterLink } from '@angular/router';

export interface Breadcrumb {
  name: string;
  /** Router commands, relative to the route that shows the trail. */
  urlSegments?: unknown[];
  queryParams?: Params;
}

/** The trail of pages above a screen. What it projects stands at its end. */
@Component({
  selector: 'kn-breadcrumbs',
  imports: [RouterLink],
  template: `
    <ol>
      @for (crumb of breadcrumbs(); track crumb; let last = $last) {
        <li class="crumb" [attr.aria-current]="last ? 'page' : null">
          @if (crumb.urlSegments && !last) {
            <a [routerLink]="crumb.urlSegments" [queryParams]="crumb.queryParams">{{ crumb.name }}</a>
          } @else {
            <span>{{ crumb.name }}</span>
          }
        </li>
      }
      <li><ng-content /></li>
    </ol>
  `,
  styleUrl: './breadcrumbs.css',
  host: { '[class.minimize]': 'minimize()' },
})
export class Breadcrumbs {
  readonly breadcrumbs = input<readonly Breadcrumb[] | null>();
  /** Leaves the room to others on narrow screens. */
  readonly minimize = input(false, { transform: booleanAttribute });
}
