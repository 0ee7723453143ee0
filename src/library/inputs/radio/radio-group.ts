import { Directive, input } from '@angular/core';
import { LayoutDirection } from '@sdk';
import { SingleChoice } from '../single-choice';

const numberOr = (standard: number) => (value?: number | string | null) => Number(value) || standard;

/** What the group tells the layout that shows its options. */
@Directive()
export abstract class RadioGroup extends SingleChoice {
  readonly direction = input<LayoutDirection | `${LayoutDirection}` | null>();
  readonly columns = input(2, { transform: numberOr(2) });
  readonly rows = input(1, { transform: numberOr(1) });
  /** "Radio" or "Button". */
  readonly boolTemplate = input('Radio');

  readonly groupName = this.fieldId;
}
