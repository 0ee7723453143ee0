import { Component, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';

/** A page of another website that the project has made part of the application. */
@Component({
  selector: 'kh-iframe',
  template: `<iframe [src]="source()" [title]="name() ?? address()"></iframe>`,
  styles: `
    iframe {
      position: absolute;
      inset: 0;
      width: 100%;
      height: calc(100% - var(--kn-end));
      border: 0;
    }

    /* A page of another site does not say how long it is. */
    @media print {
      iframe {
        position: static;
        height: 85vh;
      }
    }
  `,
})
export class EmbeddedPage {
  /** Of the web, never a script. */
  readonly address = input.required<string>();
  readonly name = input<string>();

  private readonly sanitizer = inject(DomSanitizer);
  protected readonly source = computed(() => this.sanitizer.bypassSecurityTrustResourceUrl(this.address()));
}
