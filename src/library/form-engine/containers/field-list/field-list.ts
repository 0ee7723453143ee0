/*
 * Renders each field through a FieldHost, all with the same scope, and puts a break after those
 * that ask for one. Which fields are in the page at a given moment is up to DrawnPart, which is
 * started on init and told to go on once the view exists.
 */
import { AfterViewInit, Component, OnInit, input } from '@angular/core';
import { RuntimeField } from '@library/data/runtime-definition';
import { DrawnPart } from '../../drawing/drawn-part';
import { FieldHost } from '../../field-host/field-host';
import { Scope } from '../../scope/scope';
import { BreakAfter } from './break-after';

/** Lays fields of one record out in rows. */
@Component({
  selector: 'kn-field-list',
  imports: [BreakAfter, FieldHost],
  template: `
    @for (field of drawn.items(); track field) {
      <kn-field [field]="field" [scope]="scope()" />
      @if (field.breakAfter) {
        <kn-break-after />
      }
    }
  `,
  host: { class: 'grid' },
})
export class FieldList implements OnInit, AfterViewInit {
  readonly fields = input.required<readonly RuntimeField[]>();
  readonly scope = input.required<Scope>();
  /**
   * Takes the input signal itself, not its value: a required input can't be read yet while the
   * class is being constructed.
   */
  protected readonly drawn = new DrawnPart(this.fields, ({ fields }) => fields.length > 0);

  ngOnInit(): void {
    this.drawn.grow();
  }

  ngAfterViewInit(): void {
    this.drawn.goOn();
  }
}
