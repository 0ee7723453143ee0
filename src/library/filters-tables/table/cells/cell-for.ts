import { Directive, TemplateRef, inject, input } from '@angular/core';
import type { CellContext } from '../table-ref';

/** Draws the cells of one column in place of its plain value. */
@Directive({ selector: 'ng-template[cellFor]' })
export class CellFor<Item = unknown> {
  readonly column = input.required<string>({ alias: 'cellFor' });
  readonly template = inject<TemplateRef<CellContext<Item>>>(TemplateRef);
}
