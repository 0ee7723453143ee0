import { Directive, computed } from '@angular/core';
import { isNotNull } from '@sdk';
import { listOf } from '@library/foundation/records/list-of';
import { FieldDisplay } from './field-display';

/** The base of what shows a field that holds several. */
@Directive()
export abstract class ListDisplay<Item> extends FieldDisplay<Item[]> {
  readonly items = computed(() => listOf<Item>(this.content()).filter(isNotNull));
}
