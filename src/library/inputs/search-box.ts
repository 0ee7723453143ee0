import { DestroyRef, inject, signal } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';

/** A pick from the list takes the focus away before it arrives. */
const lateBlur = 100;

/** What happens to the text field of a search; the input that owns it answers. */
export interface SearchBoxOwner {
  /** Milliseconds without a key that end the typing. */
  pause(): number;
  entered(): void;
  /** With a text other than the last one. */
  typed(text: string): void;
  /** At once, before a button that was pressed does its work. */
  leaving?(): void;
  left(): void;
}

/** The text field of an input that searches: waits for pauses in typing, and asks for no text twice in a row. */
export class SearchBox {
  readonly text = new KnControl(null, null, null, '');
  readonly focused = signal(false);

  private lastText?: string;
  private typing?: ReturnType<typeof setTimeout>;
  private leaving?: ReturnType<typeof setTimeout>;

  constructor(private readonly owner: SearchBoxOwner) {
    const changes = this.text.valueChanges.subscribe(() => this.awaitPause());
    inject(DestroyRef).onDestroy(() => {
      changes.unsubscribe();
      clearTimeout(this.typing);
      clearTimeout(this.leaving);
    });
  }

  listenTo(field: HTMLElement): void {
    field.addEventListener('focus', () => this.enter());
    field.addEventListener('blur', ({ relatedTarget }) => {
      // Only the window was left.
      if (document.activeElement === field) return;
      clearTimeout(this.leaving);
      this.leaving = setTimeout(() => this.leave(), lateBlur);
      // A finger on the list takes the focus there.
      const list = document.getElementById(field.getAttribute('aria-controls') ?? '');
      if (!list?.contains(relatedTarget as Node | null)) this.owner.leaving?.();
    });
  }

  /** Whether the text is not the one that was shown last. */
  get isTyped(): boolean {
    return !!this.typing || this.lastText !== undefined;
  }

  /** Shows a text that nobody typed: the open list stays as it is, and the next search may be the last one again. */
  show(text: string | null): void {
    clearTimeout(this.typing);
    this.typing = undefined;
    this.lastText = undefined;
    if (text !== this.text.value) this.text.setValue(text, { emitEvent: false });
  }

  /** Shows again what was typed before the field was left. */
  bringBack(text: string): void {
    this.show(text);
    this.lastText = text;
  }

  private enter(): void {
    clearTimeout(this.leaving);
    this.focused.set(true);
    this.owner.entered();
  }

  private leave(): void {
    this.focused.set(false);
    if (this.typing) this.endTyping();
    this.owner.left();
  }

  private awaitPause(): void {
    clearTimeout(this.typing);
    this.typing = setTimeout(() => this.endTyping(), this.owner.pause());
  }

  private endTyping(): void {
    clearTimeout(this.typing);
    this.typing = undefined;
    const text = this.text.value ?? '';
    if (text === this.lastText) return;
    this.lastText = text;
    this.owner.typed(text);
  }
}
