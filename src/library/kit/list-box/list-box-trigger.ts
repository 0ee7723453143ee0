import {
  ApplicationRef,
  DestroyRef,
  Directive,
  ElementRef,
  TemplateRef,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { AtWork } from '@library/foundation/device/at-work';
import { ModalPosition } from '../modal/modal-config';
import { ModalService } from '../modal/modal.service';
import { isFocusQuiet } from '../modal/quiet-focus';
import { NameProperty } from '@library/foundation/records/name-of';
import { ListBox, ListBoxContext, ListBoxData } from './list-box';

let lists = 0;

/**
 * Opens a list of options under its host: an input when it gets the focus, anything else when it is clicked. While
 * the list is open it follows the options; the same element opens it again when new ones arrive.
 */
@Directive({
  selector: '[listBox]',
  host: {
    '(focus)': 'isInput && use($event)',
    '(click)': 'isInput ? reopen() : use($event)',
    // A listener that gives false would keep the key from the browser.
    '(keydown.arrowdown)': 'void (isInput && reopen())',
    '(keydown.enter)': 'void (isOpen() && drawList())',
    '[attr.role]': 'isInput ? "combobox" : null',
    '[attr.aria-haspopup]': '"listbox"',
    '[attr.aria-expanded]': 'isShown()',
    '[attr.aria-controls]': 'isShown() ? id : null',
    '[attr.aria-activedescendant]': 'isInput ? activeRow() : null',
  },
})
export class ListBoxTrigger<Option = unknown> {
  readonly options = input<readonly Option[] | null>();
  readonly nameProperty = input<NameProperty>();
  /** What the list stands under, in place of the host. */
  readonly container = input<HTMLElement>();
  readonly template = input<TemplateRef<ListBoxContext>>();
  readonly cssClass = input<string>();
  /**
   * Whether the options were found for another text than the one in the host: Enter picks none of them. A function,
   * since a scanner presses Enter before the page is drawn with its text.
   */
  readonly isOutdated = input<() => boolean>();

  readonly optionSelected = output<Option>();
  /** After every closing, whatever came of it. */
  readonly done = output<void>();

  protected readonly host: HTMLElement = inject(ElementRef).nativeElement;
  protected readonly isInput = this.host instanceof HTMLInputElement;
  protected readonly id = `kn-list-${++lists}`;
  protected readonly rows = signal<readonly unknown[]>([]);
  protected readonly isOpen = signal(false);
  protected readonly isShown = computed(() => this.isOpen() && this.rows().length > 0);
  /** Of the row that Enter picks, or -1. */
  protected readonly position = signal(0);
  protected readonly activeRow = signal<string | undefined>(undefined);

  private readonly application = inject(ApplicationRef);
  private readonly modals = inject(ModalService);
  private readonly destroyRef = inject(DestroyRef);
  private lastUse?: Event;
  /** The field was only given the focus, and nothing done with it yet. */
  private quietEntry?: Event;
  private data?: ListBoxData;

  constructor() {
    // Who dictates presses no key.
    if (this.isInput)
      for (const use of ['pointerdown', 'keydown', 'input'])
        this.host.addEventListener(use, () => this.endQuiet());
    effect(() => {
      this.options();
      untracked(() => this.update());
    });
    this.destroyRef.onDestroy(() => this.close());
  }

  protected use(event: Event): void {
    if (isFocusQuiet()) {
      this.quietEntry = event;
      this.lastUse = undefined;
      return;
    }
    this.lastUse = event;
    this.reopen();
  }

  protected reopen(): void {
    if (!this.isOpen()) this.position.set(0);
    this.update();
  }

  /** It hears of the key only then: a scanner presses Enter before the page is drawn with the list for its text. */
  protected drawList(): void {
    this.application.tick();
  }

  private endQuiet(): void {
    this.lastUse ??= this.quietEntry;
    this.quietEntry = undefined;
  }

  /** Shows the present options, in the open list or in a new one, but changes nothing under a finger. */
  protected update(): void {
    AtWork.onceLetGo(this.showOptions);
  }

  private readonly showOptions = () => {
    if (this.destroyRef.destroyed) return;
    this.rows.set(this.optionsToShow());
    if (!this.isOpen() && this.rows().length && this.mayOpen()) void this.open(this.lastUse!);
  };

  protected optionsToShow(): readonly unknown[] {
    return this.options() ?? [];
  }

  protected closed(): void {
    this.isOpen.set(false);
    this.activeRow.set(undefined);
    // A click asks for one list. A field goes on asking while it has the focus.
    if (!this.isInput) this.lastUse = undefined;
  }

  private mayOpen(): boolean {
    const { disabled, readOnly } = this.host as HTMLInputElement;
    const isLeft = this.lastUse?.type === 'focus' && document.activeElement !== this.host;
    return !!this.lastUse && !disabled && !readOnly && !isLeft;
  }

  private async open(event: Event): Promise<void> {
    this.isOpen.set(true);
    this.data = this.listData();
    const picked = await this.modals.openAnchor(
      ListBox<Option>,
      event,
      {
        target: this.anchor,
        alignmentX: ModalPosition.Left,
        alignmentY: [ModalPosition.Bottom, ModalPosition.Top],
      },
      this.data,
      { update: (row) => this.activeRow.set(row) },
    );
    if (this.destroyRef.destroyed) return;
    this.closed();
    if (picked !== undefined && picked !== null) {
      // The list may be back at once, for one more: a second Enter doesn't mean its first row.
      this.position.set(-1);
      this.optionSelected.emit(picked);
    }
    this.done.emit();
  }

  private listData(): ListBoxData {
    const { rows, isOutdated, id, position } = this;
    const width = `${this.anchor.clientWidth}px`;
    return {
      get options() {
        return rows();
      },
      get isOutdated() {
        return isOutdated()?.();
      },
      id,
      position,
      label: nameOfField(this.host),
      template: this.template(),
      nameProperty: this.nameProperty(),
      cssClass: this.cssClass(),
      ...(this.isInput ? { width } : { minWidth: width }),
    };
  }

  private close(): void {
    const list = this.modals.stack().find(({ data }) => data && data === this.data);
    if (list) this.modals.close(list);
  }

  private get anchor(): HTMLElement {
    return this.container() ?? this.host;
  }
}

function nameOfField(host: HTMLElement): string {
  const { labels, placeholder, title, textContent } = host as HTMLInputElement;
  return (host.ariaLabel || labels?.[0]?.textContent || title || placeholder || textContent).trim();
}
