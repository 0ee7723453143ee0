/*
 * Shows messages in each level, with actions, with an expander and as a block quote, and Markdown
 * rendered in a plain element.
 */
import { Component } from '@angular/core';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { Message, MessageAction } from '@library/kit/message/message';
import { MessageLevel } from '@library/foundation/message-level';

@Component({
  selector: 'kv-messages-exhibit',
  imports: [MarkdownRenderer, Message],
  template: `
    @for (level of levels; track level) {
      <kn-message class="{{ level }}" [icon]="level + 'Solid'" [content]="text" />
    }
    <kn-message class="warning" icon="cloudOff" [content]="text" [actions]="actions">
      <h3>Three photos are not uploaded yet</h3>
    </kn-message>
    <kn-message class="info" icon="infoSolid" showExpander [content]="text + text + text + text">
      <h3>Read before you start</h3>
    </kn-message>
    <kn-blockquote class="success untinted-background raised" icon="successSolid" [content]="text" />
    <kn-message class="inactive" [content]="text" />
    <section>
      <h2>Markdown anywhere</h2>
      <div class="markdown" [markdownRenderer]="markdown"></div>
    </section>
  `,
  styleUrl: './exhibit.css',
})
export class MessagesExhibit {
  /**
   * Each value serves twice in the template: as the class of the message and, with 'Solid' added,
   * as the name of its icon, as in 'info' and 'infoSolid'. A new level therefore needs an icon by
   * that pattern.
   */
  protected readonly levels = Object.values(MessageLevel);
  /**
   * The space at the end keeps the sentences apart where the template joins four copies to fill
   * the expander.
   */
  protected readonly text =
    'The scaffold on the north side was checked this morning. It carries two people at most. ';
  /**
   * The empty line closes the paragraph before the list begins.
   */
  protected readonly markdown = 'Two people **at most**:\n\n- with a helmet\n- with a line';
  /**
   * The actions do nothing when chosen; they are here for the look of the buttons.
   */
  protected readonly actions: MessageAction[] = [
    { label: 'Upload', icon: 'upload', action: () => undefined },
    { label: 'Later', type: 'tertiary', action: () => undefined },
  ];
}
