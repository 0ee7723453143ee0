/*
 * Puts scrolling panels, expanders within an expander, and grids on one demo page. The only state
 * is a list of row numbers: the first panel renders it, the panel's scrollBottom event asks for
 * more, and the longer list renders in turn. The grids take their cell numbers from the same
 * helper but keep no state.
 */
import { Component, signal } from '@angular/core';
import { Expander } from '@library/kit/expander/expander';
import { ExpanderHeader } from '@library/kit/expander/expander-header';
import { Grid } from '@library/kit/grid/grid';
import { Icon } from '@library/kit/icon/icon';
import { Panel } from '@library/kit/panel/panel';
import { LayoutDirection } from '@sdk';

@Component({
  selector: 'kv-containers-exhibit',
  imports: [Expander, ExpanderHeader, Grid, Icon, Panel],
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
    <section>
      <h2>Expanders</h2>
      <kn-expander actionBtn class="kn-box wide">
        <div expanderHeader class="kn-app-bar medium">
          <kn-icon name="group" />
          <h3>Site details</h3>
        </div>
        <div expanderBody class="body">
          @for (size of ['large', '', 'small']; track size) {
            <kn-expander class="{{ size }}" [isExpanded]="false">
              <div expanderHeader class="primary">
                <span>North side {{ size }}</span>
              </div>
              <p expanderBody>Scaffold on three levels</p>
            </kn-expander>
          }
        </div>
      </kn-expander>
    </section>
    <section>
      <h2>Grids of nine cells, row by row and column by column</h2>
      @for (direction of directions; track direction) {
        <div class="wide" knGrid columns="4" cellTotal="9" columnGap="sm" rowGap="sm" [direction]="direction">
          @for (cell of rowsUpTo(9); track cell) {
            <span class="kn-lozenge">{{ cell }}</span>
          }
        </div>
      }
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

    .wide {
      width: 100%;
    }

    .body {
      padding: 0.5rem;
    }

    .ground {
      background: var(--kn-ground);
    }
  `,
})
export class ContainersExhibit {
  /**
   * Each value of LayoutDirection gives one grid, so a direction added there shows up without a
   * change to the template.
   */
  protected readonly directions = Object.values(LayoutDirection);
  /**
   * A template reaches only the members of its class, hence this alias. The constant stands at the
   * end of the module, but it is assigned before an instance can be made.
   */
  protected readonly rowsUpTo = rowsUpTo;
  protected readonly rows = signal(rowsUpTo(20));

  /**
   * Builds the list anew with twenty more rows: 1 to 20 becomes 1 to 40, then 1 to 60, with no
   * upper limit. Pushing to the old array would not do, because a signal compares by identity and
   * would tell nobody.
   */
  protected more(): void {
    this.rows.update((rows) => rowsUpTo(rows.length + 20));
  }
}

/**
 * The index starts at 0, so one is added: a count of 3 gives 1, 2, 3. The numbers are unique,
 * which the track expressions rely on.
 */
const rowsUpTo = (count: number) => Array.from({ length: count }, (_, index) => index + 1);
