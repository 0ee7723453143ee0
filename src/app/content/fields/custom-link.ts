/*
 * Shows a link field in one of three ways, depending on the router commands that getLinkCommands
 * finds: with commands as a link, without them as plain text, and with no name either as nothing
 * at all.
 */
import { Component, computed } from '@angular/core';
import { RouterLink } from '@angular/router';
import { FieldDisplay } from '@library/content-display/fields/field-display';
import { getLinkName } from '@library/content-display/links/link-name';
import { LinkContent, getLinkCommands } from './link-target';

/** Leads to other content of the project; with the tag "button" as a button. */
@Component({
  selector: 'kh-custom-link',
  imports: [RouterLink],
  template: `
    @if (commands().length) {
      <a [class.kn-button]="isButton()" [routerLink]="commands()">{{ name() }}</a>
    } @else if (name()) {
      {{ name() }}
    }
  `,
  styleUrl: '../../../library/content-display/links/line-link.css',
})
export class CustomLink extends FieldDisplay<LinkContent> {
  /**
   * Undefined as long as there is no field, which leaves the class off.
   */
  protected readonly isButton = computed(() => this.field()?.tags.includes('button'));
  /**
   * An empty object stands in for missing content, so the name can be asked for at any time.
   */
  protected readonly name = computed(() => getLinkName(this.content() ?? {}));
  /**
   * Both signals are read before the check, so a change of either one is noticed. No field or no
   * content gives an empty list, the same as a link that leads nowhere.
   */
  protected readonly commands = computed(() => {
    const [field, content] = [this.field(), this.content()];
    return field && content ? getLinkCommands(field, content) : [];
  });
}
