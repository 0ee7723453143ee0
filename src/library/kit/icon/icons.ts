import { Component, signal } from '@angular/core';
import { loadLate } from '@library/foundation/load-late';

interface IconShape {
  name: string;
  path: string;
}

/**
 * The sprite that every `kn-icon` draws from; the root component holds it once. The shapes load after the first
 * screen stands, since they are many.
 */
@Component({
  selector: 'kn-icons',
  template: `
    <svg aria-hidden="true">
      <defs>
        @for (shape of shapes(); track shape.name) {
          <symbol [id]="shape.name" viewBox="0 -960 960 960"><path [attr.d]="shape.path" /></symbol>
        }
      </defs>
    </svg>
  `,
  styles: ':host { position: absolute; width: 0; height: 0; overflow: hidden }',
})
export class Icons {
  protected readonly shapes = signal<IconShape[]>([]);

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    const file = await loadLate(() => import('./icon-shapes'));
    this.shapes.set(Object.entries(file?.iconShapes ?? {}).map(([name, path]) => ({ name, path })));
  }
}
