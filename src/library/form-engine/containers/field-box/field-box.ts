/*
 * Draws the common frame of container fields: an expander with icon, title, help and projected
 * header content, and a body with an optional message above the projected fields. It knows nothing
 * of controls or scopes; the container around it passes in the field and its error state. Whether
 * it is open is shared both ways with that container.
 */
import { Component, booleanAttribute, input, model } from '@angular/core';
import { FieldType } from '@sdk';
import { Expander } from '@library/kit/expander/expander';
import { ExpanderHeader } from '@library/kit/expander/expander-header';
import { Help } from '@library/kit/help/help';
import { Icon } from '@library/kit/icon/icon';
import { ErrorMessage } from '@library/controls/error/error-message';
import { RuntimeField } from '@library/data/runtime-definition';

/** A field that holds others: its heading, with `boxHeader` at its end, and below it what the user opens and closes. */
@Component({
  selector: 'kn-field-box',
  imports: [ErrorMessage, Expander, ExpanderHeader, Help, Icon],
  template: `
    @let shown = field();
    <kn-expander
      actionBtn
      [class.large]="shown.type === types.Section"
      [isExpanded]="isExpanded()"
      (isExpandedChange)="isExpanded.set($event)"
    >
      <header expanderHeader class="kn-app-bar medium" [class.small]="small()" [class.error]="error()">
        @if (shown.icon) {
          <kn-icon [name]="shown.icon" />
        }
        <div class="heading">
          <h2>{{ label() ?? shown.label }}</h2>
          @if (shown.help) {
            <kn-help icon="infoSolid" [about]="shown.label" [content]="shown.help" />
          }
          <ng-content select="[boxHeader]" />
        </div>
      </header>
      <div expanderBody class="body">
        @if (message(); as text) {
          <div [knErrorMessage]="text"></div>
        }
        <ng-content />
      </div>
    </kn-expander>
  `,
  styleUrl: './field-box.css',
})
export class FieldBox {
  readonly field = input.required<RuntimeField>();
  /** In place of the field's own. */
  readonly label = input<string>();
  /**
   * Open unless the container says otherwise. FieldGroup and Section bind it to a signal of their
   * own; ActionGroup leaves it unbound, so the box keeps the state itself.
   */
  readonly isExpanded = model(true);
  /**
   * The transform lets the bare attribute count as true, as SurveyDescription writes it.
   */
  readonly small = input(false, { transform: booleanAttribute });
  /**
   * Sets a class on the header and shows no text; Section passes a message without it.
   */
  readonly error = input(false, { transform: booleanAttribute });
  /** What is wrong with the whole. */
  readonly message = input<string | null>();

  protected readonly types = FieldType;
}
