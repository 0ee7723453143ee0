import {
  DestroyRef,
  Directive,
  EventEmitter,
  Input,
  Output,
  Signal,
  TemplateRef,
  afterNextRender,
  booleanAttribute,
  computed,
  contentChild,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { AtWork } from '@library/foundation/device/at-work';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ListBoxContext } from '@library/kit/list-box/list-box';
import { NameProperty } from '@library/foundation/records/name-of';
import { LabelledInput } from './labelled-input';
import { SearchBox, SearchBoxOwner } from './search-box';
import { SearchField } from './search-field';

/**
 * What the inputs have in common that offer options while one types. They never search: who listens to `searchChange`
 * answers with new `options`; where nobody listens, the options are a fixed list.
 */
@Directive()
export abstract class SearchLike<Value> extends LabelledInput<Value> implements SearchBoxOwner {
  /** Milliseconds. */
  readonly debounce = input<number | null | undefined>(200);
  readonly autofocus = input(false, { transform: booleanAttribute });
  readonly nameProperty = input<NameProperty>();
  /** Offers the typed text itself. */
  readonly allowCustom = input(false, { transform: booleanAttribute });
  /** Null or empty shows nothing. */
  readonly noResultsMsg = input<string | null>();
  readonly minSearchLength = input<number | string | null>(0);
  readonly minSearchLengthMsg = input<string | null>();
  /** Ends with the search where that may fail; otherwise new options end it. */
  readonly inProgress = input<boolean>();
  /** Why the last search failed, where nobody else tells it. */
  readonly failure = input<string>();

  // An output can't tell whether somebody listens.
  @Output() readonly searchChange = new EventEmitter<string | undefined>();

  readonly search = new SearchBox(this);
  readonly focused = this.search.focused.asReadonly();
  private readonly latestValue = computed(() => this.value);
  /** Said under the field until it is used again or has another value; it holds nothing back. */
  readonly note = linkedSignal<string | undefined>(() => {
    this.latestValue();
    this.focused();
    return undefined;
  });
  /** Not twice. */
  readonly shownNote = computed(() => {
    const { showError, errors } = this.control;
    return showError && errors?.['message'] === this.note() ? undefined : this.note();
  });
  readonly listBoxTemplate = contentChild<TemplateRef<ListBoxContext>>('listBox');
  protected readonly keys = SharedTermsTK;
  private readonly text = injectText();
  private readonly destroyRef = inject(DestroyRef);

  private readonly field = viewChild(SearchField);
  private readonly latestOptions = signal<readonly unknown[] | null | undefined>(undefined);
  private askedText = '';
  /** The text that was left last without a pick. */
  private toldOf?: string;
  /** New options answer the text that was asked for last. */
  private readonly answeredText = signal<string | undefined>(undefined);

  /** What the list shows of the options. */
  readonly offered: Signal<readonly unknown[] | null | undefined> = computed(() => this.options);
  /** They were found for another text than the one in the field. */
  readonly isOutdated = computed(() => {
    const { text } = this.search;
    text.revision();
    return this.searches && this.answeredText() !== (text.value ?? '');
  });
  readonly shortestText = computed(() => Number(this.minSearchLength() ?? 0));

  constructor() {
    super();
    this.destroyRef.onDestroy(() => this.holdUp());
    this.subscriptions.add(this.search.text.valueChanges.subscribe(() => this.forgetText()));
    afterNextRender(() => {
      const { element } = this.field()!;
      this.search.listenTo(element);
      element.addEventListener('focus', () => this.comeBack());
      if (this.autofocus()) this.focus();
    });
    effect(() => {
      const { isClosed } = this;
      const { text } = this.search;
      if (isClosed === text.disabled) return;
      if (isClosed) text.disable({ emitEvent: false });
      else text.enable({ emitEvent: false });
    });
  }

  @Input()
  get options(): readonly unknown[] | null | undefined {
    return this.latestOptions();
  }
  set options(options: readonly unknown[] | null | undefined) {
    this.latestOptions.set(options);
    this.answeredText.set(this.askedText);
    this.field()?.progress.complete();
  }

  /** After a failure, for who has pressed "Retry": goes on with the text that was asked for last. */
  searchAgain(): void {
    this.search.bringBack(this.askedText);
    this.toldOf = undefined;
    this.holdUp();
    if (this.element === document.activeElement) this.entered();
    else this.focus();
  }

  /** Whether nothing can be typed. */
  protected get isClosed(): boolean {
    return this.disabled;
  }

  pause(): number {
    return this.debounce() ?? 0;
  }

  abstract pick(option: unknown): void;

  entered(): void {
    if (this.isClosed) return;
    this.forgetOptions();
    this.ask(this.search.text.value);
  }

  typed(text: string): void {
    if (this.focused()) this.ask(text);
  }

  /** Whoever presses "Send" on the way out hears of it first, but once: the form would be gone, and the note with it. */
  leaving(): void {
    const text = this.unpicked;
    const isToldOf = text === this.toldOf;
    this.toldOf = text;
    this.holdUp(text && !isToldOf ? this.text(CommonTK.SearchNothingChosenMessage, { text }) : undefined);
  }

  left(): void {
    this.control.markAsTouched();
    this.field()?.progress.complete();
    const text = this.unpicked;
    if (!text) return this.holdUp();
    this.say(CommonTK.SearchNothingChosenMessage, { text });
    // Once the form that was held up has led to it. A menu that the press opened holds what is to be held up.
    const forgive = () => (this.isCovered ? this.forgiveNextPress() : this.holdUp());
    const { destroyRef, injector } = this;
    AtWork.onceLetGo(() => destroyRef.destroyed || afterNextRender(forgive, { injector }));
  }

  /** For inputs whose value is the text. */
  protected holdText(): void {
    this.subscriptions.add(
      this.search.text.valueChanges.subscribe((text) => {
        this.control.markAsDirty();
        this.control.setValue(text as Value);
      }),
    );
    effect(() => {
      const text = String(this.value ?? '');
      if (text !== (this.search.text.value ?? '')) this.search.show(text);
    });
  }

  /** Another one is typed. */
  private forgetText(): void {
    this.toldOf = undefined;
    this.note.set(undefined);
  }

  /** The form that was held up may lead back here at once. */
  private comeBack(): void {
    const { errors } = this.control;
    if (errors?.['unreadable']) this.note.set(errors['message']);
    this.holdUp();
  }

  private get isCovered(): boolean {
    return !!this.element?.closest('[inert]');
  }

  private forgiveNextPress(): void {
    const end = new AbortController();
    const forgive = () => {
      if (this.isCovered) return;
      end.abort();
      this.holdUp();
    };
    document.addEventListener('click', forgive, { capture: true, signal: end.signal });
    // What is typed then holds up the next one.
    this.element!.addEventListener('focus', () => end.abort(), { once: true });
    this.destroyRef.onDestroy(() => end.abort());
  }

  /** As a part of its own: an input around this one may have said something of the answer itself. */
  private holdUp(message?: string): void {
    this.control.setUnreadable(message || undefined, this.search.text);
  }

  /** A text that goes with the focus. */
  protected get unpicked(): string | undefined {
    return undefined;
  }

  /** A line that comes moves what is under the pointer. */
  say(key: string, values: Record<string, string>): void {
    AtWork.onceLetGo(() => {
      if (!this.focused()) this.note.set(this.text(key, values));
    });
  }

  get searches(): boolean {
    return this.searchChange.observed;
  }

  protected forgetOptions(): void {
    if (this.searches) this.latestOptions.set(null);
  }

  protected ask(text: string | null | undefined): void {
    if (!this.searches) return;
    this.askedText = text ?? '';
    if ((text ?? '').length < Number(this.minSearchLength() ?? 0)) return this.forgetOptions();
    this.field()?.progress.start(0.4);
    // The keyboards of phones put a blank behind what they complete.
    this.searchChange.emit(text?.trim());
  }

  protected get element(): HTMLInputElement | undefined {
    return this.field()?.element;
  }

  protected focus(): void {
    this.element?.focus();
  }

  protected blur(): void {
    this.element?.blur();
  }
}
