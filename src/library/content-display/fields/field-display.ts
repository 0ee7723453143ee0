import { Directive, input } from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';

/** The base of what shows the value of one field of published content. */
@Directive()
export abstract class FieldDisplay<Value = unknown> {
  readonly field = input<RuntimeField>();
  readonly content = input<Value | null>();
}
