import { Component, afterNextRender, computed, effect, input, signal, untracked } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Icon } from '@library/kit/icon/icon';
import { nameOf } from '@library/foundation/records/name-of';
import { TranslatePipe } from '@ngx-translate/core';
import { isNotNull, isObject } from '@sdk';
import { SearchField } from '../search-field';
import { SearchLike } from '../search-like';

/** In pixels; no finger is steadier. */
const letterWidth = 10;

/** One of many options, found by typing; the value is the option itself. */
@Component({
  selector: 'kn-autocomplete',
  imports: [Icon, SearchField, TranslatePipe],
  templateUrl: './autocomplete.html',
  providers: [provideValueAccessor(() => Autocomplete)],
})
export class Autocomplete extends SearchLike<unknown> {
  /** The button that clears the value hands the focus back to the field. */
  readonly focusAfterDelete = input(true);

  private readonly hasPicked = signal(false);
  /** What a search finds after the pick comes too late: the next Enter would take it for the answer. */
  override readonly offered = computed(() => (this.hasPicked() && this.searches ? null : this.options));

  constructor() {
    super();
    afterNextRender(() => this.selectWhenPressed());
    // What was typed and not picked goes when the field is left.
    effect(() => {
      const { value } = this;
      this.nameProperty();
      if (!this.focused()) untracked(() => this.show(value));
    });
  }

  override entered(): void {
    if (this.disabled) return;
    this.hasPicked.set(false);
    this.forgetOptions();
    if (!this.value || this.hasOwnText) this.ask(this.search.text.value);
  }

  override typed(text: string): void {
    this.hasPicked.set(false);
    if (!text && isNotNull(this.control.value)) this.choose(null);
    if (this.focused()) this.ask(text);
  }

  delete(): void {
    this.forgetOptions();
    this.choose(null);
    this.search.show('');
    if (this.focusAfterDelete()) this.focus();
  }

  override pick(option: unknown): void {
    this.hasPicked.set(true);
    this.choose(option);
    this.show(option);
  }

  protected override get unpicked(): string | undefined {
    // A rule may have put another value in the place of the one whose name still stands there.
    return this.hasOwnText && this.search.isTyped ? this.search.text.value?.trim() : undefined;
  }

  /**
   * What is typed next takes the place of the value's name. Who has marked a part by pulling wants just that, and who
   * presses the marked name elsewhere, or a third time, points at a letter; at the same place he only pressed twice.
   */
  private selectWhenPressed(): void {
    const element = this.element!;
    let isMarked = false;
    let isSamePlace = false;
    let place = NaN;
    const isThere = ({ clientX }: MouseEvent) => Math.abs(clientX - place) < letterWidth;
    element.addEventListener('pointerdown', (event) => {
      const { selectionStart, selectionEnd, value } = element;
      isMarked = this.focused() && selectionStart === 0 && selectionEnd === value.length;
      isSamePlace = isThere(event);
      place = event.clientX;
    });
    element.addEventListener('click', (event) => {
      const isTwofold = isSamePlace && isThere(event);
      if (isTwofold) place = NaN;
      // Browsers end a selection that is pressed only after its click.
      setTimeout(() => {
        const isPart = element.selectionStart !== element.selectionEnd;
        if (!this.hasOwnText && (isTwofold || !(isMarked || isPart))) element.select();
      });
    });
  }

  /** It is not the name of the value. */
  private get hasOwnText(): boolean {
    return this.search.text.value !== nameOf(this.value, this.nameProperty());
  }

  private choose(value: unknown): void {
    this.control.markAsDirty();
    this.control.setValue(value);
  }

  private show(value: unknown): void {
    const nameProperty = this.nameProperty();
    if (isObject(value) && value && !nameProperty)
      console.warn('KnAutocomplete: (with null nameProperty) incompatible value is being set', value);
    else this.search.show(nameOf(value, nameProperty));
  }
}
