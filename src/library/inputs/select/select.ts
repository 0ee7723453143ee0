/*
 * Shows the offered options in a native select element and keeps its selection in step with the
 * control. The entries are computed from the options, the placeholder and the current choice, and
 * their order is that of the list, so an index leads from one to the other. A change event turns
 * the index into an option for choose(); after a render, an effect turns the choice back into an
 * index.
 */
import {
  Component,
  ElementRef,
  afterNextRender,
  afterRenderEffect,
  computed,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Underline } from '@library/controls/underline/underline';
import { Icon } from '@library/kit/icon/icon';
import { nameOf } from '@library/foundation/records/name-of';
import { OfferedOption } from '../offer-options';
import { SingleChoice } from '../single-choice';

interface Entry {
  name: string;
  /** Missing where it chooses nothing. */
  offered?: OfferedOption;
  disabled?: boolean;
  hidden?: boolean;
}

/**
 * The face of a select without a choice: hidden and disabled, it can't be picked from the open
 * list.
 */
const blank: Entry = { name: '', disabled: true, hidden: true };

/** One of many options, in the list of the platform. */
@Component({
  selector: 'kn-select',
  imports: [ErrorLine, Icon, Underline],
  templateUrl: './select.html',
  providers: [provideValueAccessor(() => Select)],
  host: {
    '[attr.id]': 'null',
    '[class.focused]': 'focused() && !disabled',
    '[class.value]': 'value !== null && value !== undefined',
  },
})
export class Select extends SingleChoice {
  readonly name = input<string>();
  /** Stands for no value, and can be chosen. */
  readonly placeholder = input<string>();

  readonly focused = signal(false);
  protected readonly entries = computed(() => this.listEntries());

  private readonly list = viewChild.required<ElementRef<HTMLSelectElement>>('list');

  constructor() {
    super();
    afterNextRender(() => this.listen(this.list().nativeElement));
    // Runs after the render because an index takes effect only once its option elements exist.
    afterRenderEffect(() => {
      // Also when the control refused what the user has just chosen.
      this.control.revision();
      const choice = this.choice();
      // The placeholder and the blank have no offered option, so a missing choice matches them.
      // With None, Tower and Mobile listed, Mobile gives 2 and no choice gives 0.
      this.list().nativeElement.selectedIndex = this.entries().findIndex(({ offered }) => offered === choice);
    });
  }

  /** Forgets the options and the choice. */
  reset(): void {
    this.options = [];
    this.value = undefined;
    this.control.markAsUntouched();
    // Writing the value does not emit by itself, so the page is told here.
    this.valueChange.emit(undefined);
  }

  private listEntries(): Entry[] {
    const placeholder = this.placeholder();
    // An unknown value stays visible as an entry but is disabled: once left, it can't be chosen
    // again.
    const entries = this.offered().map((offered): Entry => ({
      name: nameOf(offered.option, this.nameProperty()),
      offered,
      disabled: offered.isUnknown,
    }));
    if (placeholder) return [{ name: placeholder }, ...entries];
    // An unknown choice fills the face itself. Otherwise the blank comes first, also beside a
    // known choice.
    return this.choice()?.isUnknown ? entries : [blank, ...entries];
  }

  /** Listeners of a template would have the whole form drawn anew. */
  private listen(list: HTMLSelectElement): void {
    // An entry without an option, or an index of -1, chooses null.
    list.addEventListener('change', () =>
      this.choose(this.entries()[list.selectedIndex]?.offered?.option ?? null),
    );
    list.addEventListener('focus', () => this.focused.set(true));
    list.addEventListener('blur', () => {
      this.focused.set(false);
      this.control.markAsTouched();
    });
  }
}
