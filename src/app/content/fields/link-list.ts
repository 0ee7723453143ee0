/*
 * Fits the library's list of links to the application. Template and styles are those of the
 * library, and only the component for a single link and the CSS modifiers are replaced. Angular
 * resolves the template against the imports given here, so they must cover what the library's file
 * uses.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, computed } from '@angular/core';
import { FieldTable } from '@library/content-display/links/field-table';
import { LinkListDisplay } from '@library/content-display/links/link-list-display';
import { Message } from '@library/kit/message/message';
import { TranslatePipe } from '@ngx-translate/core';
import { CustomLink } from './custom-link';

/** Linked items as links that lead to them, or in a table of their fields. */
@Component({
  selector: 'kh-link-list-display',
  imports: [FieldTable, Message, NgComponentOutlet, TranslatePipe],
  templateUrl: '../../../library/content-display/links/link-list-display.html',
  styleUrl: '../../../library/content-display/links/link-list-display.css',
})
export class LinkList extends LinkListDisplay {
  /**
   * Makes the items lead through the router, with the commands of getLinkCommands.
   */
  protected override readonly linkDisplay = CustomLink;
  protected override readonly cssModifiers = computed(() => this.field()?.tags);
}
