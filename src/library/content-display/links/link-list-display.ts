/*
 * Looks up the items behind the links of a field and offers them to the template either as a list
 * or as a table. The links lead to a resource, whose state decides what is shown: blank items
 * while it loads, its answer once there is one, or else what the field itself brought. From that
 * the missing items are dropped, and the template of the field picks one of the two views. Heights
 * of resolved lists are learned for each link, and reserve the room the next time a similar list
 * loads.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, DestroyRef, ElementRef, Type, computed, inject, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldTemplate, FieldType, isDictionary } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { RuntimeField } from '@library/data/runtime-definition';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { normalizeRuntimeField } from '@library/form-engine/definition/normalize-runtime-field';
import { isVisible } from '@library/form-engine/form/user-roles';
import { KeptHeights } from '@library/kit/kept-heights';
import { Message } from '@library/kit/message/message';
import { ContentDisplayService, ContentLink, LinkedItems } from '../content-display-service';
import { LinkDisplay } from '../fields/link-display';
import { ListDisplay } from '../fields/list-display';
import { FieldTable } from './field-table';
import { toLinkTable } from './link-table';
import { foundItems } from './found-items';

/** Stand in the places of items that are still to come. */
const blank = '\u00a0';
const blankFields = [normalizeRuntimeField({ type: FieldType.Text, identifier: 'name', label: blank })];
/**
 * One object stands for all the blank items; it isn't in `foundItems`, so the filter for missing
 * ones lets it pass.
 */
const blankItem = { id: blank, name: blank };

/** Linked items by their names, or in a table of their fields. They come behind the page, which keeps their place. */
@Component({
  selector: 'kn-link-list-display',
  imports: [FieldTable, Message, NgComponentOutlet, TranslatePipe],
  templateUrl: './link-list-display.html',
  styleUrl: './link-list-display.css',
  host: { '[style.min-height.px]': 'room()' },
})
export class LinkListDisplay extends ListDisplay<ContentLink> {
  private readonly service = inject(ContentDisplayService);
  private readonly heights = inject(KeptHeights);
  private readonly contextProvider = inject(ContextProvider);

  protected readonly keys = CommonTK;
  /**
   * The wide type lets a subclass put another component here.
   */
  protected readonly linkDisplay: Type<unknown> = LinkDisplay;
  protected readonly cssModifiers = computed((): string[] | undefined => undefined);

  /**
   * Undefined params keep the loader from running, which is also the case for an empty list. The
   * loader hands on copies of the links, so whatever is done to those leaves the content of the
   * field as it was.
   */
  protected readonly linked = resource({
    params: () => {
      const { definitionIdentifier: collection } = this.field() ?? {};
      const links = this.items().filter(isDictionary);
      // Whoever has the whole content gives the items with their fields.
      return collection && !links.every((link) => foundItems.has(link)) ? { collection, links } : undefined;
    },
    // Whoever has left leaves a slow network to what is asked for next.
    loader: ({ params: { collection, links }, abortSignal: signal }) =>
      this.service.getLinkedItems(collection, structuredClone(links), { signal }),
  });
  /**
   * Also true during a reload, so a retry brings the blank items back.
   */
  protected readonly isAwaited = this.linked.isLoading;
  protected readonly room = computed(() => {
    const field = this.field();
    const each = field && this.isAwaited() ? this.heights.get(nameOf(field)) : undefined;
    // With 40 pixels kept for each link, three links reserve 120. Without a learned height there
    // is no minimum, which differs from a learned 0.
    return each === undefined ? undefined : each * this.items().length;
  });

  private readonly shown = computed((): LinkedItems | null => {
    if (this.isAwaited()) {
      // A list that is kept from the user takes none.
      const items = this.room() === 0 ? [] : this.items();
      return { fields: blankFields, items: items.map(() => blankItem) };
    }
    // Reading the value of a failed resource throws, so it is asked first. An answer of null
    // counts as a value and leaves both views empty.
    if (this.linked.hasValue()) return this.linked.value();
    return { fields: this.field()?.fields ?? [], items: this.items() };
  });
  private readonly found = computed(
    () => this.shown()?.items.filter((link) => foundItems.get(link) !== false) ?? [],
  );
  private readonly isTable = computed(() => this.field()?.template === FieldTemplate.Table);

  protected readonly links = computed(() =>
    this.isTable() || !this.shown()?.fields.length ? [] : this.found(),
  );
  protected readonly table = computed(() => {
    if (!this.isTable()) return undefined;
    // The blank field may not be among the columns of the list, and choosing by them would then
    // leave no column to draw.
    const columns = this.isAwaited() ? undefined : this.field()?.columns;
    // Comes before the choice of columns, so naming a column doesn't bring back a field that is
    // kept from the user.
    const fields = this.shown()?.fields.filter((field) => isVisible(field, this.contextProvider)) ?? [];
    const table = toLinkTable({ columns, fields }, this.found());
    return table.rows.length ? table : undefined;
  });

  protected readonly retry = () => void this.linked.reload();

  constructor() {
    super();
    const size = new ResizeObserver(([{ borderBoxSize }]) => this.learnHeight(borderBoxSize[0].blockSize));
    size.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    // The observer would otherwise go on reporting to a component that is gone.
    inject(DestroyRef).onDestroy(() => size.disconnect());
  }

  private learnHeight(height: number): void {
    const field = this.field();
    // What is around it may be hidden.
    const isHidden = !height && (this.links().length || this.table());
    // Heights of blank items, failures and reloads are not learned, as they say nothing about the
    // real list.
    if (field && !isHidden && this.linked.status() === 'resolved') {
      // Divides by all links, including those left out, because `room` multiplies by all of them:
      // three links with one gone and 80 pixels high give 80 again. A resolved lookup had at least
      // one link, so this doesn't divide by zero.
      this.heights.learn(nameOf(field), height / this.items().length);
    }
  }
}

/** Lists of the same items that look alike share the height of each of them. */
const nameOf = ({ definitionIdentifier, template, tags, columns }: RuntimeField) =>
  [definitionIdentifier, template, ...tags, ...(columns ?? []).map(({ identifier }) => identifier)].join(' ');
