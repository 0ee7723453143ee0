/*
 * Shows one compound through the shared markup, with values paired to fields by the base class,
 * and labels contact details only. Its fields find their displays through the registry provided
 * here.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldType } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { FieldHost } from '@library/form-engine/field-host/field-host';
import { CompoundRenderer } from './compound';
import { ViewComponentRegistry } from './content-registries';
import { KnViewComponentRegistry, provideDisplays } from './display-registries';

/** A number does not say whose it is. */
const contacts = [FieldType.Phone, FieldType.Email, FieldType.Website];

/** A published view. */
@Component({
  selector: 'kn-view',
  imports: [FieldHost, TranslatePipe],
  templateUrl: './compound.html',
  styleUrl: './compound.css',
  providers: [provideDisplays(ViewComponentRegistry, KnViewComponentRegistry)],
})
export class View extends CompoundRenderer {
  protected isNamed({ type }: RuntimeField): boolean {
    // The base class asks this only for values that are not blank, so an empty Phone leaves no
    // lone label.
    return contacts.includes(type);
  }
}
