import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  Injector,
  TemplateRef,
  WritableSignal,
  afterNextRender,
  afterRenderEffect,
  computed,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { hasMouse } from '@library/foundation/device/has-mouse';
import { KeyboardKey, isComposing } from '@library/foundation/keyboard-key';
import { Modal } from '../modal/modal';
import { NameProperty, nameOf } from '@library/foundation/records/name-of';
import { ignoreNewRows } from './new-rows';

export interface ListBoxData {
  /** The callers' own records. Behind a getter that reads a signal, an open list follows it. */
  readonly options?: readonly unknown[];
  /** Enter picks none of the options, but still the text that the user typed. */
  readonly isOutdated?: boolean;
  /** Draws the list in place of the usual rows. */
  template?: TemplateRef<ListBoxContext>;
  nameProperty?: NameProperty;
  cssClass?: string;
  width?: string;
  minWidth?: string;
  disableKeyNavigation?: boolean;
  /** Of the row that Enter picks, or -1: whoever opens the list may keep it, to offer another row meanwhile. */
  position?: WritableSignal<number>;
  /** Of the list element; its rows add their position. */
  id?: string;
  /** For readers of the screen. */
  label?: string;
}

export interface ListBoxContext {
  options: readonly unknown[];
  select: (option: unknown) => void;
  /** The position of the row that Enter picks, or -1. */
  active: number;
}

/** What the list box reads of a record, where it has such a property. */
export interface ListRow {
  /** Only informs. */
  _notSelectable?: boolean;
  /** Stands for the text that the user typed; picked, it gives its identifier. */
  _customOption?: boolean;
  _cssClass?: string | null;
  active?: boolean;
  identifier?: unknown;
  name?: string;
}

/** The list of a pop-up: picks one of the caller's options. */
@Component({
  selector: 'kn-list-box',
  imports: [NgTemplateOutlet],
  template: `
    <div
      class="kn-scrolls list {{ data.cssClass }}"
      tabindex="-1"
      [class.kn-list]="!data.template"
      [attr.id]="data.id"
      [attr.role]="data.template ? null : 'listbox'"
      [attr.aria-label]="data.label"
      [attr.aria-activedescendant]="data.template ? null : activeId()"
      (mousedown)="keepFocus($event)"
      #list
    >
      @if (data.template) {
        <ng-container [ngTemplateOutlet]="data.template" [ngTemplateOutletContext]="context()" />
      } @else {
        @for (row of rows(); track $index; let index = $index) {
          <button
            type="button"
            class="{{ row.cssClass }}"
            role="option"
            tabindex="-1"
            [attr.id]="idOf(index)"
            [class.kn-chosen]="index === active()"
            [class.disabled]="row.inert"
            [attr.aria-selected]="index === active()"
            [attr.aria-disabled]="row.inert || null"
            (click)="select(row.option)"
          >
            {{ row.name }}
          </button>
        }
      }
    </div>
  `,
  styleUrl: './list-box.css',
  host: {
    '[class.empty]': '!options().length',
    '[style.width]': 'data.width',
    '[style.min-width]': 'data.minWidth',
    '(document:keydown)': 'press($event)',
  },
})
export class ListBox<Option = unknown> extends Modal<ListBoxData, Option, string | undefined> {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  protected readonly options = computed(() => this.data.options ?? []);
  private readonly position = this.data.position ?? signal(0);
  /** The position of the row that Enter picks, or -1. */
  protected readonly active = computed(() => {
    const [options, position] = [this.options(), this.position()];
    const isCurrent = !this.data.isOutdated || (options[position] as ListRow | undefined)?._customOption;
    return isCurrent && position < options.length ? position : -1;
  });
  protected readonly activeId = computed(() => (this.active() < 0 ? undefined : this.idOf(this.active())));
  protected readonly rows = computed(() =>
    this.options().map((option) => toRow(option, this.data.nameProperty)),
  );
  protected readonly context = computed<ListBoxContext>(() => ({
    options: this.options(),
    select: this.select,
    active: this.active(),
  }));

  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');

  constructor() {
    super();
    const injector = inject(Injector);
    if (this.position() === 0) this.position.set(this.firstActive());
    afterRenderEffect(() => {
      this.runtime.update(this.data.template ? undefined : this.activeId());
      this.host.querySelector('.kn-chosen')?.scrollIntoView({ block: 'nearest' });
    });
    afterNextRender(() => this.takeFocus());
    effect(() => {
      this.rows();
      // The former ones still stand there.
      afterNextRender(ignoreNewRows(this.host), { injector });
    });
  }

  protected readonly select = (option: unknown): void => {
    const { _notSelectable, _customOption, identifier } = option as ListRow;
    if (!_notSelectable) this.runtime.close((_customOption ? identifier : option) as Option);
  };

  /**
   * Tab goes on from the text field. A finger that picks takes the focus, and the phone's keyboard leaves the page free.
   */
  protected keepFocus(event: Event): void {
    const isBeside =
      (event.target as Element).closest('button, input, label, [tabindex]') === event.currentTarget;
    if (isBeside || (!this.data.template && hasMouse())) event.preventDefault();
  }

  protected press(event: KeyboardEvent): void {
    if (!this.isMeant(event)) return;
    const step = { [KeyboardKey.ArrowDown]: 1, [KeyboardKey.ArrowUp]: -1 }[event.key];
    if (step) this.move(step);
    else if (event.key !== KeyboardKey.Enter) return;
    else if (this.active() >= 0) this.select(this.options()[this.active()]);
    event.preventDefault();
  }

  protected idOf(index: number): string | undefined {
    return this.data.id && `${this.data.id}-${index}`;
  }

  private isMeant(event: KeyboardEvent): boolean {
    const { target } = event;
    const { disableKeyNavigation, template } = this.data;
    if (disableKeyNavigation || !this.options().length || isComposing(event)) return false;
    // A question lies over the list, or a button of the template has the focus.
    const list = this.list().nativeElement;
    return !this.host.closest('[inert]') && !(template && target !== list && list.contains(target as Node));
  }

  /** Typing goes on in a text field; from a button the focus moves here. */
  private takeFocus(): void {
    if (this.data.disableKeyNavigation || document.activeElement?.matches('input, textarea')) return;
    this.list().nativeElement.focus({ preventScroll: true });
  }

  private move(step: number): void {
    // What is found for the typed text begins at its top.
    if (this.data.isOutdated) return;
    const last = this.options().length - 1;
    this.position.update((position) => {
      const next = Math.max(position, step > 0 ? -1 : 0) + step;
      return next < 0 ? last : next > last ? 0 : next;
    });
  }

  private firstActive(): number {
    return Math.max(
      0,
      this.options().findIndex((option) => (option as ListRow).active === true),
    );
  }
}

function toRow(option: unknown, nameProperty?: NameProperty) {
  const { _notSelectable: inert, _customOption, _cssClass, name } = option as ListRow;
  const ownName = inert || _customOption;
  return { option, inert, cssClass: _cssClass, name: ownName ? name : nameOf(option, nameProperty) };
}
