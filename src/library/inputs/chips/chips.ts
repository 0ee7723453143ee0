import {
  Component,
  ElementRef,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { isDictionary, isNotNull } from '@sdk';
import { Icon } from '@library/kit/icon/icon';
import { KeyboardKey } from '@library/foundation/keyboard-key';
import { listOf } from '@library/foundation/records/list-of';
import { nameOf } from '@library/foundation/records/name-of';
import { TranslatePipe } from '@ngx-translate/core';
import { offerOptions, valueOf } from '../offer-options';
import { SearchField } from '../search-field';
import { SearchLike } from '../search-like';

type Items = readonly unknown[];

/** Several of many options, found by typing; each that was picked stands as a chip before the text. */
@Component({
  selector: 'kn-chips',
  imports: [Icon, SearchField, TranslatePipe],
  templateUrl: './chips.html',
  styleUrl: './chips.css',
  providers: [provideValueAccessor(() => Chips)],
})
export class Chips extends SearchLike<Items> {
  /** Decides which chips may be removed; without it all may. */
  readonly canDelete = input<(item: never) => boolean>();
  readonly allowDuplicates = input(false, { transform: booleanAttribute });
  /** The property of an option that goes into the value, in place of the option. */
  readonly valueProperty = input<string>();
  /** How many may be picked. */
  readonly maxLength = input<number | string | null>();

  protected readonly items = computed<Items>(() => listOf(this.value));
  override readonly offered = computed(() => {
    if (this.isFull()) return null;
    if (this.allowDuplicates() || !this.options) return this.options;
    const valueProperty = this.valueProperty();
    const trackBy = valueProperty ? undefined : this.identity();
    return offerOptions(this.options, this.items(), { valueProperty, trackBy })
      .filter(({ isChosen }) => !isChosen)
      .map(({ option }) => option);
  });
  /** Of the items that stand for an option, also when a later search no longer finds it. */
  private readonly names = linkedSignal({
    source: () => this.options,
    computation: (options, previous?: { value: Map<unknown, string> }) => {
      const found = options?.map((option) => [toKey(this.toItem(option)), this.nameOf(option)] as const);
      return new Map([...(previous?.value ?? []), ...(found ?? [])]);
    },
  });

  /** The property that tells records apart: their names may be the same. */
  private readonly identity = computed(() => {
    const nameProperty = this.nameProperty();
    if (this.options?.some((option) => isDictionary(option) && isNotNull(option['_id']))) return '_id';
    return typeof nameProperty === 'string' ? nameProperty : undefined;
  });

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    super();
    this.host.tabIndex = -1;
    // A listener of the template would have the form around the chips drawn anew at each key.
    this.host.addEventListener('keydown', (event) => this.onKey(event));
  }

  /** A free text needs no pick. */
  override leaving(): void {
    const text = this.unpicked;
    if (!this.allowCustom() || !text) return super.leaving();
    this.clearText();
    const option = this.options?.find((one) => this.nameOf(one) === text) ?? text;
    if (!this.isFull()) this.add(option);
  }

  override left(): void {
    super.left();
    this.clearText();
  }

  protected override get unpicked(): string | undefined {
    return this.search.text.value?.trim();
  }

  protected get hasText(): boolean {
    this.search.text.revision();
    return !!this.search.text.value;
  }

  protected nameOf(item: unknown): string {
    return nameOf(item, this.nameProperty());
  }

  protected chipName(item: unknown): string {
    return (this.valueProperty() && this.names().get(toKey(item))) || this.nameOf(item);
  }

  protected isRemovable(item: unknown): boolean {
    return !this.disabled && (this.canDelete()?.(item as never) ?? true);
  }

  override pick(option: unknown): void {
    this.add(option);
    this.clear();
    // Its text field is closed then. On a chip, the Enter of who goes on typing or scanning would remove it.
    if (this.isFull()) afterNextRender(() => this.host.focus(), { injector: this.injector });
  }

  protected override get isClosed(): boolean {
    return this.disabled || this.isFull();
  }

  private isFull(): boolean {
    return this.items().length >= Number(this.maxLength() || Infinity);
  }

  protected clear(): void {
    this.clearText();
    // What was found for the typed text says nothing about the empty one.
    if (this.focused()) this.entered();
  }

  /** Not by its place: a busy device hands out both halves of a double click before it draws. */
  protected remove(item: unknown): void {
    const items = this.items();
    const index = items.indexOf(item);
    if (index >= 0) this.choose(items.toSpliced(index, 1));
  }

  protected clearText(): void {
    this.search.show(null);
  }

  private add(option: unknown): void {
    const item = this.toItem(option);
    // Whoever types a text again wants no second one.
    if (this.allowDuplicates() || !this.items().includes(item)) this.choose([...this.items(), item]);
  }

  private choose(items: Items): void {
    this.control.markAsDirty();
    this.control.setValue(items);
  }

  private toItem(option: unknown): unknown {
    return valueOf(option, this.valueProperty());
  }

  /** In an empty text Backspace goes to the last chip; there it removes the chip and goes on to the one before. */
  private onKey(event: KeyboardEvent): void {
    if (event.key !== KeyboardKey.Backspace || this.hasText || !this.items().length) return;
    event.preventDefault();
    const chip = (event.target as Element).closest('.kn-chip');
    if (chip) this.remove(this.items()[this.chips.indexOf(chip)]);
    afterNextRender(() => this.focusLastChip(), { injector: this.injector });
  }

  private focusLastChip(): void {
    const button = this.chips.at(-1)?.querySelector('button');
    if (button) button.focus();
    else this.focus();
  }

  private get chips(): Element[] {
    return [...this.host.querySelectorAll('.kn-chip')];
  }
}

/** Other programs store a number as text. */
const toKey = (item: unknown) => (typeof item === 'number' ? String(item) : item);
