/*
 * Shows a single compound with its definition, both handed in as inputs. Whether a trail is shown
 * depends on where the screen sits: below a collection screen it takes the breadcrumbs once at the
 * start, elsewhere the list stays empty and the template leaves the header out.
 */
import { Component, OnInit, inject, input } from '@angular/core';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { CollectionItem } from '@library/content-display/renderers/collection-item';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { Breadcrumb, Breadcrumbs } from '@library/kit/breadcrumbs/breadcrumbs';
import { Panel } from '@library/kit/panel/panel';
import { Compound } from '@sdk';
import { KeptPlace } from '../kept-place';
import { CollectionScreen } from './collection-screen';

/** One item, with the way back to its collection when it was opened there. */
@Component({
  selector: 'kh-collection-item',
  imports: [Breadcrumbs, CollectionItem, KeptPlace, Panel],
  template: `
    <kn-panel kvKeptPlace>
      @if (breadcrumbs.length) {
        <header><kn-breadcrumbs minimize [breadcrumbs]="breadcrumbs" /></header>
      }
      <kn-collection-item [definition]="definition()" [compound]="compound()" />
    </kn-panel>
  `,
  styleUrls: ['../published-screen.css', './collection-item-screen.css'],
  providers: [BreadcrumbsService],
})
export class CollectionItemScreen implements OnInit {
  readonly definition = input<RuntimeDefinition>();
  readonly compound = input<Compound>();
  readonly title = input('');

  /**
   * Found through the injectors of the parents, so it is null when the item was opened without its
   * collection around it.
   */
  private readonly collection = inject(CollectionScreen, { optional: true });
  private readonly trail = inject(BreadcrumbsService);
  protected breadcrumbs: Breadcrumb[] = [];

  /**
   * Inputs have their values here but not yet in the constructor. The title and trail are taken
   * once; a later change of the title input does not reach them.
   */
  ngOnInit(): void {
    this.trail.title = this.title();
    if (this.collection) this.breadcrumbs = this.trail.getBreadcrumbs();
  }
}
