import { Component, signal } from '@angular/core';
import { loadLate } from '@library/foundation/load-late';
import { firstIconShapes } from './first-icon-shapes';

interface IconShape {
  name: string;
  path: string;
}

/**
 * The sprite that every `kn-icon` draws from; the root component holds it once. Beside those that people see on their
 * way in, the shapes come late, since they are many.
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
  protected readonly shapes = signal(listShapes(firstIconShapes));

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    const file = await loadLate(() => import('./icon-shapes'));
    this.shapes.update((first) => [...first, ...listShapes(file?.iconShapes)]);
  }
}

const listShapes = (shapes: Record<string, string> = {}): IconShape[] =>
  Object.entries(shapes).map(([name, path]) => ({ name, path }));
