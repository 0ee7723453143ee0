import { Component } from '@angular/core';
import { FieldHost } from '@library/form-engine/field-host/field-host';
import { CompoundRenderer } from './compound';
import { ViewComponentRegistry } from './content-registries';
import { KnViewComponentRegistry, provideDisplays } from './display-registries';

/** A published view. */
@Component({
  selector: 'kn-view',
  imports: [FieldHost],
  templateUrl: './compound.html',
  styleUrl: './compound.css',
  providers: [provideDisplays(ViewComponentRegistry, KnViewComponentRegistry)],
})
export class View extends CompoundRenderer {}
