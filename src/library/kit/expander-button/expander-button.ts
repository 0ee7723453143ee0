import { Component, booleanAttribute, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '../icon/icon';

let buttons = 0;

/** Opens and closes something that its owner holds: a click on it changes nothing by itself. */
@Component({
  selector: 'kn-expander-button',
  imports: [Icon, TranslatePipe],
  template: `
    @let label = (isExpanded() ? keys.ActionCollapse : keys.ActionExpand) | translate;
    <button
      type="button"
      class="kn-action small"
      [title]="label"
      [id]="id"
      [attr.aria-label]="heading() ? label + ' ' + heading() : label"
      [attr.aria-labelledby]="headingId() ? id + ' ' + headingId() : null"
      [attr.aria-expanded]="isExpanded()"
      (click)="toggle($event)"
    >
      <kn-icon [name]="actionBtn() ? 'collapse' : 'expand'" />
    </button>
  `,
  styleUrl: './expander-button.css',
  host: { '[class.action]': 'actionBtn()', '[class.collapsed]': '!isExpanded()' },
})
export class ExpanderButton {
  readonly isExpanded = input(false, { transform: booleanAttribute });
  /** Stands at the end of a bar as one of its actions, instead of before a title. */
  readonly actionBtn = input(false, { transform: booleanAttribute });

  /** Names what it opens, since a page may have many of these buttons; or the text with this id does. */
  readonly heading = input<string>();
  readonly headingId = input<string>();

  /** For owners that made the button in code; those with a template listen to its click. */
  toggle: (event?: Event) => void = () => undefined;
  expandAll: () => void = () => undefined;
  collapseAll: () => void = () => undefined;

  protected readonly keys = SharedTermsTK;
  protected readonly id = `kn-expander-button-${++buttons}`;
}
