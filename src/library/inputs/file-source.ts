import { Directive, output, signal } from '@angular/core';
import { LabelledInput } from './labelled-input';

/** What the inputs that bring files have in common: an area to tap, under an invisible file field of the page. */
@Directive()
export abstract class FileSource extends LabelledInput<File[]> {
  readonly touchedChange = output<boolean>();

  readonly focused = signal(false);

  protected abstract readonly icon: string;
  /** The key of the text in the area. */
  protected abstract readonly text: string;
  protected abstract readonly accept: string;
  protected abstract readonly severalAllowed: boolean;
  /** The camera that a phone's browser opens in place of its file chooser. */
  protected abstract readonly capture: string | null;

  protected abstract take(files: File[]): void;

  protected onClick(_event: Event): void {
    // The file field opens the chooser.
  }

  protected choose(field: HTMLInputElement): void {
    const files = [...(field.files ?? [])];
    // The same file may be chosen again.
    field.value = '';
    if (files.length) this.take(files);
  }

  protected leave(): void {
    this.focused.set(false);
    this.touchedChange.emit(true);
  }

  /** Each choice is reported, also of the same files; values from outside never are. */
  protected override valueEmitPredicate(): boolean {
    return false;
  }
}
