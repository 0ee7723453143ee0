/*
 * Draws one icon in a row of sizes and colours, then every icon of the two shape collections with
 * its name below it, so that a shape added to either collection turns up here by itself.
 */
import { Component } from '@angular/core';
import { Icon } from '@library/kit/icon/icon';
import { firstIconShapes } from '@library/kit/icon/first-icon-shapes';
import { iconShapes } from '@library/kit/icon/icon-shapes';

@Component({
  selector: 'kv-icons-exhibit',
  imports: [Icon],
  template: `
    <section>
      <h2>Sizes and colours</h2>
      @for (size of ['x-small', 'small', '', 'large', 'x-large']; track size) {
        <kn-icon class="{{ size }}" name="home" />
      }
      @for (colour of ['light', 'primary', 'accent', 'error', 'success', 'warning', 'info']; track colour) {
        <kn-icon class="{{ colour }}" name="home" />
      }
    </section>
    <section>
      <h2>All</h2>
      @for (name of names; track name) {
        <figure>
          <kn-icon [name]="name" />
          <figcaption>{{ name }}</figcaption>
        </figure>
      }
    </section>
  `,
  styleUrl: './exhibit.css',
  styles: `
    figure {
      display: grid;
      justify-items: center;
      width: 6rem;
      margin: 0;
      font-size: 0.75rem;
    }
  `,
})
export class IconsExhibit {
  /**
   * Merging the two objects first leaves a name that occurs in both only once, which the template
   * needs because it tracks the figures by name. The plain sort goes by character code, so
   * capitals come before small letters.
   */
  protected readonly names = Object.keys({ ...firstIconShapes, ...iconShapes }).sort();
}
