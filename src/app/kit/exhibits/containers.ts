import { Component, signal } from '@angular/core';
import { Panel } from '@library/foundation/panel/panel';

@Component({
  selector: 'kv-containers-exhibit',
  imports: [Panel],
  template: `
    <section>
      <h2>A panel that loads more when its end comes near</h2>
      <div class="kn-box frame">
        <header class="kn-app-bar small">
          <h3>{{ rows().length }} rows</h3>
        </header>
        <kn-panel class="col" [bottomThreshold]="150" (scrollBottom)="more()">
          @for (row of rows(); track row) {
            <button type="button" class="kn-button tertiary">Row {{ row }}</button>
          }
        </kn-panel>
      </div>
      <div class="kn-box frame">
        <kn-panel class="stretch"><p class="ground">Stretched</p></kn-panel>
      </div>
    </section>
  `,
  styleUrl: './exhibit.css',
  styles: `
    .frame {
      display: flex;
      flex-direction: column;
      width: 18rem;
      height: 16rem;
    }

    p {
      padding: 0.5rem 1rem;
    }

    .ground {
      background: var(--kn-ground);
    }
  `,
})
export class ContainersExhibit {
  protected readonly rows = signal(rowsUpTo(20));

  protected more(): void {
    this.rows.update((rows) => rowsUpTo(rows.length + 20));
  }
}

const rowsUpTo = (count: number) => Array.from({ length: count }, (_, index) => index + 1);
