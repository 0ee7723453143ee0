import { DestroyRef, Directive, booleanAttribute, effect, inject, input } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { nameOf } from '@library/foundation/records/name-of';
import { ListRow } from './list-box';
import { ListBoxTrigger } from './list-box-trigger';

/** Somebody who is still typing needs no hint that the text is too short. */
const typingTime = 500;

/** The list under a search box: says why it has no options, and may offer the typed text itself. */
@Directive({ selector: '[listBoxResults]' })
export class ListBoxResults<Option = unknown> extends ListBoxTrigger<Option> {
  /** Holds the typed text. */
  readonly formControl = input<AbstractControl<string | null | undefined>>();
  readonly minSearchLength = input<number | string | null>();
  readonly minSearchLengthMsg = input<string | null>();
  readonly minSearchClass = input<string | null>();
  /** Null or empty shows no row. */
  readonly noResultsMsg = input<string | null>();
  /** Offers the typed text; picked, it is the result. */
  readonly allowCustom = input(false, { transform: booleanAttribute });
  readonly customPrefixLabel = input<string | null>();
  /** Options come from a search: absent ones are still on their way. */
  readonly hasSearchConfigured = input(false, { transform: booleanAttribute });

  private readonly say = injectText();
  private isTyping = false;
  private beginning?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    effect((onCleanup) => {
      const changes = this.formControl()?.valueChanges.subscribe(() => this.followTyping());
      onCleanup(() => changes?.unsubscribe());
    });
    inject(DestroyRef).onDestroy(() => this.endTyping());
  }

  protected override optionsToShow(): readonly unknown[] {
    const minimum = Number(this.minSearchLength() ?? 0);
    if (this.text.length < minimum) return this.text && !this.beginning ? [this.tooShort(minimum)] : [];
    if (!this.options() && this.hasSearchConfigured()) return [];
    const options = this.options() ?? [];
    if (this.allowCustom() && this.ownText)
      return this.isOffered(options) ? options : [this.custom(), ...options];
    return options.length ? options : this.noResults();
  }

  protected override closed(): void {
    super.closed();
    this.endTyping();
  }

  private get text(): string {
    return this.formControl()?.value ?? '';
  }

  /** The keyboards of phones put a blank behind what they complete. */
  private get ownText(): string {
    return this.text.trim();
  }

  private followTyping(): void {
    if (!this.text) this.endTyping();
    else if (!this.isTyping) this.beginTyping();
    this.position.set(0);
    this.update();
  }

  private beginTyping(): void {
    this.isTyping = true;
    this.beginning = setTimeout(() => {
      this.beginning = undefined;
      this.update();
    }, typingTime);
  }

  private endTyping(): void {
    clearTimeout(this.beginning);
    this.beginning = undefined;
    this.isTyping = false;
  }

  private isOffered(options: readonly Option[]): boolean {
    return options.some((option) => nameOf(option, this.nameProperty()) === this.ownText);
  }

  private tooShort(length: number): ListRow {
    const name = this.minSearchLengthMsg() ?? this.say(SharedTermsTK.SearchLabelMinSearchLength, { length });
    return { _notSelectable: true, _cssClass: this.minSearchClass(), name };
  }

  private custom(): ListRow {
    const name =
      this.customPrefixLabel() ?? `${this.say(SharedTermsTK.SearchLabelSelectResults)} '${this.ownText}'`;
    return { _customOption: true, identifier: this.ownText, name };
  }

  private noResults(): ListRow[] {
    const message = this.noResultsMsg();
    const name = message === undefined ? this.say(SharedTermsTK.SearchLabelNoResults) : message;
    return name ? [{ _notSelectable: true, name }] : [];
  }
}
