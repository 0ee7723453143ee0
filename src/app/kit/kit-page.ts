import { Component } from '@angular/core';
import { RouterLink, RouterLinkActive, RouterOutlet } from '@angular/router';
import { exhibits } from './exhibits';

/** Shows developers each component of the library in its states. */
@Component({
  selector: 'kv-kit-page',
  imports: [RouterLink, RouterLinkActive, RouterOutlet],
  template: `
    <nav>
      @for (exhibit of exhibits; track exhibit.path) {
        <a [routerLink]="exhibit.path" routerLinkActive="active">{{ exhibit.path }}</a>
      }
    </nav>
    <main tabindex="0"><router-outlet /></main>
  `,
  styleUrl: './kit-page.css',
})
export class KitPage {
  protected readonly exhibits = exhibits;
}
