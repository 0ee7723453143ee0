/*
 * Lists the exhibits as links and shows the chosen one below its path. Each time the outlet
 * activates an exhibit, its headings are labelled with the parts they present.
 */
import { Component, ElementRef, Injector, afterNextRender, inject, viewChild } from '@angular/core';
import { ActivatedRoute, RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { exhibits } from './exhibits';
import { nameParts } from './name-parts';

/** Shows developers each component of the library in its states. */
@Component({
  selector: 'kv-kit-page',
  imports: [RouterLink, RouterLinkActive, RouterOutlet],
  template: `
    <nav class="kn-scrolls">
      @for (exhibit of exhibits; track exhibit.path) {
        <a [routerLink]="exhibit.path" routerLinkActive="kn-chosen">{{ exhibit.path }}</a>
      }
    </nav>
    <main #main class="kn-scrolls" tabindex="0">
      <h1>{{ route.firstChild?.snapshot?.routeConfig?.path }}</h1>
      <router-outlet (activate)="nameParts()" />
    </main>
  `,
  styleUrl: './kit-page.css',
})
export class KitPage {
  protected readonly exhibits = exhibits;
  protected readonly route = inject(ActivatedRoute);
  private readonly main = viewChild.required<ElementRef<HTMLElement>>('main');
  private readonly injector = inject(Injector);

  protected nameParts(): void {
    const name = () => {
      // The outlet puts the exhibit after itself, so the children are title, outlet, exhibit; the
      // second is skipped.
      const [title, , exhibit] = this.main().nativeElement.children;
      nameParts(title as HTMLElement, exhibit!);
    };
    // On activation the exhibit isn't rendered yet. The injector is passed because an event
    // handler has no injection context.
    afterNextRender(name, { injector: this.injector });
  }
}
