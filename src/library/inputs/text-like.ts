import { Directive, computed, input, viewChild } from '@angular/core';
import { NativeControl } from '@library/controls/native-control';
import { LabelledInput } from './labelled-input';

/** What the inputs that edit one text have in common; the native element is bound by `knControl`. */
@Directive()
export abstract class TextLike extends LabelledInput<string> {
  readonly maxLength = input<number>();
  readonly autocomplete = input<string | null | undefined>(unknownCategory());

  readonly focused = computed(() => !!this.field()?.focused());
  private readonly field = viewChild(NativeControl);
}

/** Browsers offer stored entries for every category that they know, even where told not to: name one they don't. */
export function unknownCategory(): string {
  return Math.random().toString(36).slice(2, 18);
}
