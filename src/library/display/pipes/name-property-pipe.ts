/*
 * Gives a template the name of an option by handing value and property to nameOf.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { NameProperty, nameOf } from '@library/foundation/records/name-of';

/** What an option is called. */
@Pipe({ name: 'nameProperty' })
export class NamePropertyPipe implements PipeTransform {
  transform(value: unknown, property?: NameProperty | null): string {
    return nameOf(value, property);
  }
}
