/*
 * Shows one page inside a panel; openPage names this component and hands over its inputs.
 */
import { Component, input } from '@angular/core';
import { Page } from '@library/content-display/renderers/page';
import { RuntimePage } from '@library/content-display/runtime-definition-transformer';
import { Panel } from '@library/kit/panel/panel';
import { KeptPlace } from '../kept-place';

@Component({
  selector: 'kv-page',
  imports: [KeptPlace, Page, Panel],
  template: `<kn-panel kvKeptPlace><kn-page [page]="page()" /></kn-panel>`,
  styleUrl: '../published-screen.css',
})
export class PageScreen {
  /**
   * Not required, so it is undefined until a page is set.
   */
  readonly page = input<RuntimePage>();
  readonly title = input('');
}
