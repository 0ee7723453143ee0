/*
 * Lets a template show a value as text through the bound DataDisplayService. The pipe is pure, so
 * Angular runs it again only when the value or info reference changes.
 */
import { Pipe, PipeTransform, inject } from '@angular/core';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayService } from '@library/data/display/data-display-service';

/** The display text of a stored value. */
@Pipe({ name: 'dataDisplay' })
export class DataDisplayPipe implements PipeTransform {
  private readonly display = inject(DataDisplayService);

  transform(value: unknown, info?: DataDisplayInfo): string | undefined {
    return this.display.displayAsString(value, info);
  }
}
