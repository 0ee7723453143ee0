import {
  Directive,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  afterNextRender,
  booleanAttribute,
  computed,
  contentChild,
  effect,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { NativeControl } from '@library/controls/native-control';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ListBoxContext } from '@library/kit/list-box/list-box';
import { Progress } from '@library/kit/progress/progress';
import { NameProperty } from '@library/foundation/records/name-of';
import { LabelledInput } from './labelled-input';
import { SearchBox, SearchBoxOwner } from './search-box';
import { unknownCategory } from './text-like';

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

  // An output can't tell whether somebody listens.
  @Output() readonly searchChange = new EventEmitter<string | undefined>();

  protected readonly search = new SearchBox(this);
  readonly focused = this.search.focused.asReadonly();
  protected readonly listBoxTemplate = contentChild<TemplateRef<ListBoxContext>>('listBox');
  protected readonly autocomplete = unknownCategory();
  protected readonly keys = SharedTermsTK;

  private readonly field = viewChild.required(NativeControl, { read: ElementRef });
  private readonly progress = viewChild(Progress);
  private readonly latestOptions = signal<readonly unknown[] | null | undefined>(undefined);
  /** What the list shows of the options. */
  protected readonly offered = computed(() => this.options);

  constructor() {
    super();
    afterNextRender(() => {
      this.search.listenTo(this.field().nativeElement);
      if (this.autofocus()) this.focus();
    });
    effect(() => {
      const { disabled } = this;
      const { text } = this.search;
      if (disabled === text.disabled) return;
      if (disabled) text.disable({ emitEvent: false });
      else text.enable({ emitEvent: false });
    });
  }

  @Input()
  get options(): readonly unknown[] | null | undefined {
    return this.latestOptions();
  }
  set options(options: readonly unknown[] | null | undefined) {
    this.latestOptions.set(options);
    this.progress()?.complete();
  }

  pause(): number {
    return this.debounce() ?? 0;
  }

  abstract entered(): void;
  abstract typed(text: string): void;

  left(): void {
    this.progress()?.complete();
  }

  protected get searches(): boolean {
    return this.searchChange.observed;
  }

  protected forgetOptions(): void {
    if (this.searches) this.latestOptions.set(null);
  }

  protected ask(text: string | null | undefined): void {
    if (!this.searches) return;
    if ((text ?? '').length < Number(this.minSearchLength() ?? 0)) return this.forgetOptions();
    this.progress()?.start(0.4);
    this.searchChange.emit(text ?? undefined);
  }

  protected focus(): void {
    this.field().nativeElement.focus();
  }

  protected blur(): void {
    this.field().nativeElement.blur();
  }
}
