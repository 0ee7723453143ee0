import { DestroyRef, computed, effect, inject, signal, untracked } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { injectText } from '@library/foundation/dictionaries/inject-text';

type State =
  /** The field shows its value. */
  | { is: 'left' }
  /** It shows the value as one types it. */
  | { is: 'entered'; entry: Event }
  | { is: 'typed'; entry: Event; text: string }
  /** Left, with a text of the user's. */
  | { is: 'kept'; text: string };

const leftTexts = new WeakMap<KnControl, { text: string; value: unknown }>();

/**
 * What was typed into a field whose text is read as a value. The text is the user's while the field has the focus. One
 * that can't be read stays, with a message, until it is put right or a value from elsewhere takes its place.
 */
export class TypedText {
  private readonly say = injectText();
  private readonly state = signal<State>({ is: 'left' });
  private known?: KnControl;
  /** The value beside the text when the user last touched it. */
  private value: unknown;

  /** The event that brought the focus. */
  readonly entry = computed(() => {
    const state = this.state();
    return 'entry' in state ? state.entry : undefined;
  });
  readonly focused = computed(() => !!this.entry());
  /** Nothing as long as the field shows its value. */
  readonly text = computed(() => {
    const state = this.state();
    return 'text' in state ? state.text : undefined;
  });

  /** `message` names what is said of a text that can't be read. */
  constructor(
    private readonly control: () => KnControl,
    private readonly message: (text: string) => string,
  ) {
    effect(() => {
      const control = this.control();
      control.revision();
      untracked(() => this.follow(control));
    });
    inject(DestroyRef).onDestroy(() => this.part());
  }

  enter(entry: Event): void {
    const text = this.text();
    this.state.set(text === undefined ? { is: 'entered', entry } : { is: 'typed', entry, text });
  }

  /** `answer` writes what was read; without it the text can't be. */
  type(text: string, answer: (() => void) | false): void {
    const entry = this.entry();
    // A browser that fills a field in gives it no focus.
    this.state.set(entry ? { is: 'typed', entry, text } : { is: 'kept', text });
    this.control().setUnreadable(answer ? undefined : this.say(this.message(text)));
    if (answer) answer();
    this.value = this.control().value;
  }

  /** A `text` stays in the field in place of its value. */
  leave(text: string | undefined): void {
    this.value = this.control().value;
    this.state.set(text === undefined ? { is: 'left' } : { is: 'kept', text });
  }

  /** The value takes the place of the text. */
  forget(): void {
    const entry = this.entry();
    this.state.set(entry ? { is: 'entered', entry } : { is: 'left' });
    this.control().setUnreadable();
  }

  /**
   * A text that can't be read holds the form back also when another view takes the place of this one, as on a phone that
   * is turned: it stands in the next field of its control. The parts of an input are gone with it.
   */
  private part(): void {
    const [control, text] = [this.control(), this.text()];
    if (control.owner || text === undefined || !control.errors?.['unreadable']) control.setUnreadable();
    else leftTexts.set(control, { text, value: control.value });
  }

  /** What was typed into the field that stood here before. */
  private takeOver(control: KnControl): boolean {
    const left = leftTexts.get(control);
    leftTexts.delete(control);
    if (!left || (left.value ?? null) !== (control.value ?? null) || !control.errors?.['unreadable'])
      return false;
    this.value = control.value;
    this.state.set({ is: 'kept', text: left.text });
    return true;
  }

  private follow(control: KnControl): void {
    // What was typed for one control is not for the next.
    const isOther = control !== this.known;
    this.known = control;
    if (isOther && this.takeOver(control)) return;
    // A field that is disabled loses the focus without a word.
    const isCutOff = control.disabled && this.state().is !== 'left';
    if (isCutOff) this.state.set({ is: 'left' });
    if (isOther || isCutOff || (!this.focused() && control.value !== this.value)) this.forget();
  }
}

/** As if the user had typed it over all that stands there: only this way can it be undone. */
export function typeText(field: HTMLInputElement, text: string): void {
  field.select();
  document.execCommand(text ? 'insertText' : 'delete', false, text);
}

/** Leaves the same text alone: written again, it would end what an input method is composing. */
export function showText(field: HTMLInputElement, text: string): void {
  if (field.value !== text) field.value = text;
}
