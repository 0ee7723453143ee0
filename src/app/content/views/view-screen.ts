/*
 * Shows a published view inside a panel, from the definition and the compound that it is given.
 */
import { Component, input } from '@angular/core';
import { View } from '@library/content-display/renderers/view';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { Panel } from '@library/kit/panel/panel';
import { Compound } from '@sdk';
import { KeptPlace } from '../kept-place';

@Component({
  selector: 'kh-view',
  imports: [KeptPlace, Panel, View],
  template: `
    <kn-panel kvKeptPlace><kn-view [definition]="definition()" [compound]="compound()" /></kn-panel>
  `,
  styleUrl: '../published-screen.css',
})
export class ViewScreen {
  /**
   * openView spreads the loaded content over the inputs, so their names must match its members.
   */
  readonly definition = input<RuntimeDefinition>();
  readonly compound = input<Compound>();
  readonly title = input('');
}
