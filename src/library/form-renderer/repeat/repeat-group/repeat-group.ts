/*
 * Holds the items of a repeat and shows them either as open forms or as a table, depending on the
 * field, the screen width and, in print, whether the table fits. The items come from the node.
 * Adding, editing and removing build a new array of records, which goes out through contentChange
 * before the control is validated again. In the forms view a new item joins the list at once; in
 * the other views it is filled in a modal first and joins only when that modal closes with a
 * record. Dialogs open one at a time, and focus moves after the next render.
 */
import {
  AfterViewInit,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  computed,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataSeed, FieldTemplate, generateUUID } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { focusQuietly } from '@library/kit/modal/quiet-focus';
import { ModalService } from '@library/kit/modal/modal.service';
import { Sort } from '@library/foundation/sort';
import { ToastService } from '@library/kit/toast/toast.service';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { ErrorLine } from '@library/controls/error/error-line';
import { ErrorMessage } from '@library/controls/error/error-message';
import { KnControlArray } from '@library/controls/kn-control-array';
import { FieldBox } from '@library/form-engine/containers/field-box/field-box';
import { FieldContainer } from '@library/form-engine/containers/field-container';
import { DrawingQueue } from '@library/form-engine/drawing/drawing-queue';
import { DrawnPart } from '@library/form-engine/drawing/drawn-part';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { Scope } from '@library/form-engine/scope/scope';
import { Answers } from '@library/form-engine/field-node/answers';
import { isAnswered } from '@library/form-engine/field-node/is-answered';
import { RepeatItem, repeatView } from '@library/form-engine/field-node/repeat-items';
import { findShownError } from '@library/form-engine/scope/validation-passes';
import { ScopeManager } from '@library/form-engine/scope/scope-manager';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { InputTK } from '../../dictionary';
import { ItemSearch } from '../item-search/item-search';
import { RepeatColumns } from '../repeat-columns/repeat-columns';
import { itemTitle } from '../repeat-form/item-title';
import { RepeatForm } from '../repeat-form/repeat-form';
import { RepeatItemModal } from '../repeat-item-modal/repeat-item-modal';
import { RepeatTable } from '../repeat-table/repeat-table';
import { sortItems } from './sort-items';
import { widthAtRest } from './width-at-rest';

const { HorizontalTable, HorizontalTableMobile } = FieldTemplate;

/** A list of items that all have the same fields. */
@Component({
  selector: 'kn-repeat-group',
  imports: [
    ErrorLine,
    ErrorMessage,
    FieldBox,
    ItemSearch,
    RepeatColumns,
    RepeatForm,
    RepeatTable,
    TranslatePipe,
  ],
  templateUrl: './repeat-group.html',
  styleUrl: './repeat-group.css',
  host: {
    class: 'kn-box',
    '[class.disabled]': '(field.isReadOnly || isDisabled()) && !isSummary',
    '[class.error]': 'hasError()',
  },
})
export class RepeatGroup extends FieldContainer<KnControlArray> implements OnInit, AfterViewInit {
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly scopeManager = inject(ScopeManager);
  private readonly expressionParser = inject(ExpressionParser);
  private readonly modals = inject(ModalService);
  private readonly drawing = inject(DrawingQueue);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  protected readonly common = CommonTK;
  protected readonly terms = SharedTermsTK;
  private readonly screenWidth = widthAtRest();
  private readonly forms = viewChildren(RepeatForm);
  private readonly search = viewChild(ItemSearch);
  /**
   * Shared by the removal question and the item modal: while either is open, a further request for
   * one gives up at once instead of stacking a second dialog.
   */
  private isAsking = false;

  protected readonly items = computed(() => this.node.items!.all());
  /**
   * A maxLength of 0 or none means no limit. With a maxLength of 3, the third item makes the
   * repeat full.
   */
  protected readonly isFull = computed(() => {
    const { maxLength } = this.field;
    return !!maxLength && this.items().length >= maxLength;
  });
  /**
   * Does not look at isFull: a full repeat is turned down in add, with a toast.
   */
  protected readonly canAddItem = computed(() => !this.isDisabled() && !this.field.autofill);
  protected readonly view = computed(() =>
    this.isTooWide() ? 'forms' : repeatView(this.field, this.screenWidth()),
  );
  /** Tables show all of their rows at once. */
  protected readonly drawn = new DrawnPart(this.items, () => this.view() === 'forms');
  /** For the page that it is printed on. */
  private readonly isTooWide = signal(false);

  /** Tables have no room for what is wrong in their rows: it stands below them, one after another. */
  protected readonly itemError = computed(() => {
    // Only the first item with a shown message is reported. The next one gets its turn when that
    // message has gone.
    if (this.view() === 'forms' || !this.hasError()) return undefined;
    for (const [index, { control, record }] of this.items().entries()) {
      const message = findShownError(control)?.errors?.['message'] as string | undefined;
      if (message) return `${itemTitle(this.field, record, index)}: ${message}`;
    }
    return undefined;
  });

  constructor() {
    super();
    // Widths can be measured only once the table has been rendered. Nothing sets the signal back,
    // so a print that has changed to forms stays with them.
    if (inject(FormSettings).print) afterNextRender(() => this.isTooWide.set(this.isCutOff()));
    effect(() => {
      const view = this.view();
      // Untracked, so that signals read inside showAs don't become triggers: the effect runs again
      // only when the view changes.
      untracked(() => this.node.items!.showAs(view));
    });
  }

  ngOnInit(): void {
    this.drawn.grow();
  }

  ngAfterViewInit(): void {
    this.drawn.goOn();
  }

  /** Without a record to make it of, the item is empty. */
  async add(seed?: DataSeed): Promise<void> {
    if (this.isFull()) {
      this.toasts.warning(this.text(InputTK.RepeatInputErrorMaxLength));
      return;
    }
    // The seed is copied, so the item is an object of its own even if the same seed is used twice.
    // The forms view finds the new form again by this identity.
    const item: Scope = seed ? { ...seed } : { _id: generateUUID() };
    if (this.view() === 'forms') {
      this.drawing.finish();
      this.put(item);
      this.focusNext(() =>
        this.forms()
          .find((form) => form.item().record === item)
          ?.focus(),
      );
      return;
    }
    const answers = new Answers();
    // The index is the place after the last item: with two items the modal gets 2. Nothing joins
    // the list before it closes, so a cancelled item leaves no trace there.
    const filled = await this.open(item, this.items().length, answers);
    if (!filled) return;
    this.node.answer.known.learn(filled, answers);
    this.put(filled);
    // What has added the item takes no focus now.
    const place = this.records.indexOf(filled);
    // Looked up after put, as sorting may have moved the record away from the end.
    if (this.isFull()) this.focusNext(() => this.focusAt(place));
  }

  /** Offered when a search has failed. */
  retry(): void {
    this.search()?.retry();
  }

  async edit(index: number): Promise<void> {
    const { record: item, scopeManager } = this.items()[index];
    // The modal writes into the answers it is given. It gets a copy, so that cancelling leaves
    // those of the item as they were.
    const answers = scopeManager.answers.copy();
    const edited = await this.open(item, index, answers, this.control.submitted);
    if (!edited) return;
    this.node.answer.known.learn(edited, answers, item);
    // An edit that changed nothing swaps the record without put, which would mark the control as
    // dirty and sort the list again.
    if (JSON.stringify(edited) === JSON.stringify(item)) this.node.answer.exchange(item, edited);
    else this.put(edited, item);
  }

  async remove(item: RepeatItem): Promise<void> {
    if (isAnswered(item) && !(await this.confirmRemoval())) return;
    // Looked up only after the question: the list may have changed meanwhile, and an item that is
    // gone by then must not take another one with it.
    const place = this.items().indexOf(item);
    if (place < 0) return;
    this.control.markAsDirty();
    this.control.markAsTouched();
    this.store(this.records.toSpliced(place, 1));
    this.focusNext(() => this.focusAt(place));
  }

  private async confirmRemoval(): Promise<boolean> {
    if (this.isAsking) return false;
    this.isAsking = true;
    const isConfirmed = await this.modals
      .openConfirm({
        title: this.text(InputTK.RepeatInputDeleteConfirmTitle),
        message: this.text(InputTK.RepeatInputDeleteConfirmMessage),
        isDestructive: true,
      })
      .finally(() => (this.isAsking = false));
    return !!isConfirmed;
  }

  private focusNext(focus: () => void): void {
    // The injector is passed on because callers get here after an await, outside any injection
    // context.
    afterNextRender(focus, { injector: this.injector });
  }

  /** On the item that has moved up, on the last one, or on what adds another. */
  private focusAt(index: number): void {
    const { element } = this;
    const forms = this.forms().map((form) => form.element);
    const items = forms.length ? forms : [...element.querySelectorAll<HTMLElement>('tbody tr, td[tabindex]')];
    // With three items, removing index 2 leaves nothing at 2, so the focus goes to the item at 1.
    const way = items[index] ?? items.at(-1) ?? element.querySelector('footer button, kn-item-search input');
    if (way) focusQuietly(way);
  }

  private isCutOff(): boolean {
    const table = this.element.querySelector('kn-wide-content');
    // Content of 900 pixels in a box of 700 is cut off; an exact fit is not.
    return !!table && table.scrollWidth > table.clientWidth;
  }

  private async open(
    scope: Scope,
    index: number,
    answers: Answers,
    isChecked?: boolean,
  ): Promise<Scope | undefined> {
    if (this.isAsking) return undefined;
    this.isAsking = true;
    const data = { field: this.field, scope, answers, index, isChecked, owner: this.destroyRef };
    // Remembered before the modal opens: closing without an item restores a pristine control, but
    // one that was already dirty stays dirty.
    const wasPristine = this.control.pristine;
    // The modal gets the injector of this repeat, and its DestroyRef as owner, which closes the
    // modal when the repeat is destroyed.
    const item = await this.modals
      .openLarge(RepeatItemModal, data, undefined, undefined, this.injector)
      .finally(() => (this.isAsking = false));
    if (!item && wasPristine) this.control.markAsPristine();
    return item;
  }

  /**
   * A new array each time, holding the same record objects: callers may splice it, and indexOf
   * still finds a record by identity.
   */
  private get records(): Scope[] {
    return this.items().map(({ record }) => record);
  }

  /** In the place of the former item, wherever it is by now, or at the end. */
  private put(item: Scope, former?: Scope): void {
    const items = this.records;
    const index = former ? items.indexOf(former) : -1;
    // With A, B and C, a former B gives index 1 and is replaced. Without a former item the index
    // is 3, where splice has nothing to remove and appends.
    items.splice(index < 0 ? items.length : index, 1, item);
    // An invalid control keeps its touched state. This has to be asked before store, which
    // computes the validity anew.
    if (!this.control.invalid) this.control.markAsUntouched();
    this.control.markAsDirty();
    this.store(this.sort(items));
  }

  private store(items: Scope[]): void {
    this.contentChange?.emit(items);
    this.control.updateValueAndValidity();
  }

  private sort(items: Scope[]): Scope[] {
    const { sort: order, template } = this.field;
    const sort = Sort.fromString(order);
    // It is the template that decides, not the current view: a table printed as forms is still
    // sorted. Other templates keep the order in which items were added.
    if (!sort || (template !== HorizontalTable && template !== HorizontalTableMobile)) return items;
    const context = this.scopeManager.createContext();
    return sortItems(items, sort, (expression, item) =>
      this.expressionParser.resolve(expression, context, item, `RepeatGroup sort by ${order}`),
    );
  }
}
