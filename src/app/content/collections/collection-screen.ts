import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, OnInit, computed, inject, input, signal } from '@angular/core';
import { RouterLink, RouterOutlet } from '@angular/router';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { Config } from '@app/core/config/app-config';
import { MasterDetail } from '@app/core/master-detail';
import { Permissions } from '@app/core/permissions/permissions';
import { getCollectionItemPath } from '@app/core/permissions/resource-paths';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { Picture, PublishedImage } from '@library/content-display/picture/picture';
import { Panel } from '@library/kit/panel/panel';
import { Compound, FieldType, PermissionAction } from '@sdk';
import { KeptPlace } from '../kept-place';

/** Fills whole rows, of two cards and of three. */
const groupSize = 12;

/** The items of a collection as cards. An open one covers them, and leaves them where they are. */
@Component({
  selector: 'kh-collection',
  imports: [KeptPlace, MasterDetail, NgTemplateOutlet, Panel, Picture, RouterLink, RouterOutlet],
  templateUrl: './collection-screen.html',
  styleUrls: ['../cards.css', '../detail-over-list.css', './collection-screen.css'],
  providers: [BreadcrumbsService],
})
export class CollectionScreen implements OnInit {
  readonly definition = input.required<RuntimeDefinition>();
  readonly compounds = input.required<Compound[]>();
  readonly title = input('');

  private readonly trail = inject(BreadcrumbsService);
  private readonly permissions = inject(Permissions);
  private readonly platform = inject(Config).korvane;

  /** The first cards are there at once, and the others follow bit by bit. */
  private readonly drawn = signal(60);
  /** A long list is laid out in parts: each of them only when it is about to show. */
  protected readonly groups = computed(() => {
    const cards = this.cards().slice(0, this.drawn());
    const count = Math.ceil(cards.length / groupSize);
    return Array.from({ length: count }, (_, index) =>
      cards.slice(index * groupSize, (index + 1) * groupSize),
    );
  });
  private readonly cards = computed(() => {
    const [image, label] = [this.findField(FieldType.ImageList), this.findField(FieldType.Text)];
    const { identifier } = this.definition();
    return this.compounds().map((item) => {
      const path = getCollectionItemPath(this.platform.projectId, identifier, item.id);
      const [picture] = (image && (item[image] as PublishedImage[] | null)) || [];
      return {
        id: String(item.id),
        picture,
        label: String((label && item[label]) || item.id),
        accessible: this.permissions.may(PermissionAction.Read, path, item),
      };
    });
  });

  constructor() {
    const drawing = setInterval(() => {
      if (this.drawn() < this.compounds().length) this.drawn.update((count) => count + 4 * groupSize);
      else clearInterval(drawing);
    }, 50);
    inject(DestroyRef).onDestroy(() => clearInterval(drawing));
  }

  ngOnInit(): void {
    this.trail.title = this.definition().label ?? '';
  }

  private findField(type: FieldType): string | undefined {
    return this.definition().fields.find((field) => field.type === type)?.identifier;
  }
}
