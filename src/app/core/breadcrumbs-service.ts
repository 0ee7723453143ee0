import { Service, inject, signal } from '@angular/core';
import { Breadcrumb } from '@library/kit/breadcrumbs/breadcrumbs';

/** The trail of a screen below those that enclose it. Each screen that shows one provides its own. */
@Service({ autoProvided: false })
export class BreadcrumbsService {
  private readonly parent = inject(BreadcrumbsService, { skipSelf: true, optional: true });
  private readonly name = signal('');

  set title(title: string) {
    this.name.set(title);
  }

  /** What enclosed screens see, one level below. */
  get parentBreadcrumbs(): Breadcrumb[] {
    // The router climbs by its first command alone.
    const above = this.above.map(({ urlSegments = [], ...step }) => ({
      ...step,
      urlSegments: [['..', ...urlSegments].join('/')],
    }));
    return [...above, { name: this.name(), urlSegments: ['..'] }];
  }

  getBreadcrumbs(): Breadcrumb[] {
    return [...this.above, { name: this.name() }];
  }

  private get above(): Breadcrumb[] {
    return this.parent?.parentBreadcrumbs ?? [];
  }
}
