/*
 * Loads the compounds of a collection and turns them into cards in groups. The data runs through a
 * chain of signals: whether the list has been visible decides if the resource loads, its value
 * becomes cards, these are released bit by bit, and the released ones are cut into groups. An item
 * opened through the child route covers the list without undoing that chain. A failed load becomes
 * an error that can be retried.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, OnInit, computed, inject, input, linkedSignal, resource, viewChild } from '@angular/core';
import { RouterLink, RouterOutlet } from '@angular/router';
import { BreadcrumbsService } from '@app/core/breadcrumbs-service';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { MasterDetail } from '@app/core/master-detail';
import { Permissions } from '@app/core/permissions/permissions';
import { getCollectionItemPath } from '@app/core/permissions/resource-paths';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Picture, PublishedImage } from '@library/content-display/picture/picture';
import { drawBitByBit } from '@library/kit/draw-bit-by-bit';
import { Panel } from '@library/kit/panel/panel';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { TranslatePipe } from '@ngx-translate/core';
import { Compound, FieldType, PermissionAction, PublishedContent } from '@sdk';
import { ErrorMessage } from '../error-message/error-message';
import { KeptPlace } from '../kept-place';

/** Fills whole rows, of two cards and of three. */
const groupSize = 12;

/** The items of a collection as cards. An open one covers them, and leaves them where they are. */
@Component({
  selector: 'kh-collection',
  imports: [
    ErrorMessage,
    KeptPlace,
    MasterDetail,
    NgTemplateOutlet,
    Panel,
    Picture,
    RouterLink,
    RouterOutlet,
    Skeleton,
    TranslatePipe,
  ],
  templateUrl: './collection-screen.html',
  styleUrls: ['../cards.css', '../detail-over-list.css', './collection-screen.css'],
  providers: [BreadcrumbsService],
})
export class CollectionScreen implements OnInit {
  readonly definition = input.required<RuntimeDefinition>();
  /** The items, when they have been asked for already. */
  readonly ahead = input<Promise<Compound[]>>();
  readonly title = input('');

  private readonly content = inject(PublishedContent);
  private readonly errors = inject(ErrorService);
  private readonly trail = inject(BreadcrumbsService);
  private readonly permissions = inject(Permissions);
  private readonly platform = inject(Config).korvane;

  private readonly cover = viewChild(MasterDetail);
  /**
   * Whoever follows a link to one item does not wait for all: they are asked for when they can be seen, and stay
   * beneath each item that opens then.
   */
  private readonly isWanted = linkedSignal<boolean, boolean>({
    // Compared with false on purpose: before the view exists the answer is undefined, and that
    // must not count as a visible list.
    source: () => this.cover()?.hasDetail() === false,
    // Once true, it stays true. Opened on an item it starts false, turns true when the item
    // closes, and remains so when the next item opens, because the former value is true.
    computation: (isOpen, former) => isOpen || !!former?.value,
  });
  protected readonly keys = CommonTK;
  protected readonly items = resource({
    // With undefined as its parameter the resource stays idle and does not call the loader.
    params: () => (this.isWanted() ? this.definition().identifier : undefined),
    loader: async ({ params, previous }) => {
      // The promise handed in serves only the first load. A retry or another definition finds a
      // different status and sends a new query, instead of getting the same old result again.
      const ahead = previous.status === 'idle' ? this.ahead() : undefined;
      return ahead ?? this.content.queryCollection(params);
    },
    defaultValue: [],
  });
  protected readonly error = computed(() => {
    const error = this.items.error();
    return error && this.errors.createLoadError(this.definition().label ?? '', error);
  });
  protected readonly retry = () => void this.items.reload();

  /** A long list is laid out in parts: each of them only when it is about to show. */
  protected readonly groups = computed(() => {
    const cards = this.drawn();
    // Rounded up so that the rest gets a group too: 30 cards give 3 groups of 12, 12 and 6, and no
    // cards give none.
    const count = Math.ceil(cards.length / groupSize);
    return Array.from({ length: count }, (_, index) =>
      cards.slice(index * groupSize, (index + 1) * groupSize),
    );
  });
  private readonly cards = computed(() => {
    // The first image list and the first text of the definition stand for the item; a collection
    // may lack either.
    const [image, label] = [this.findField(FieldType.ImageList), this.findField(FieldType.Text)];
    const { identifier } = this.definition();
    // Reading value() of a resource in its error state throws, so hasValue() is asked first.
    const items = this.items.hasValue() ? this.items.value() : [];
    return items.map((item) => {
      // Permission is checked for each item by its own path; a forbidden one stays among the
      // cards, marked as not accessible.
      const path = getCollectionItemPath(this.platform.projectId, identifier, item.id);
      // The first picture of the list. Without an image field, or with null in it, the empty list
      // leaves the picture undefined.
      const [picture] = (image && (item[image] as PublishedImage[] | null)) || [];
      return {
        id: String(item.id),
        picture,
        label: String((label && item[label]) || item.id),
        accessible: this.permissions.may(PermissionAction.Read, path, item),
      };
    });
  });

  /**
   * Has to stand after cards, whose value is passed on while the fields are being set up. The
   * groups above may refer to it, since a computed runs only when it is read.
   */
  private readonly drawn = drawBitByBit(this.cards);

  /**
   * The earliest point at which the required definition can be read.
   */
  ngOnInit(): void {
    this.trail.title = this.definition().label ?? '';
  }

  private findField(type: FieldType): string | undefined {
    return this.definition().fields.find((field) => field.type === type)?.identifier;
  }
}
