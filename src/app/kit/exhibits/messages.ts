import { Component } from '@angular/core';
import { Message, MessageAction } from '@library/kit/message/message';
import { MessageLevel } from '@library/foundation/message-level';

@Component({
  selector: 'kv-messages-exhibit',
  imports: [Message],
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
  `,
  styleUrl: './exhibit.css',
})
export class MessagesExhibit {
  protected readonly levels = Object.values(MessageLevel);
  protected readonly text =
    'The scaffold on the north side was checked this morning. It carries two people at most. ';
  protected readonly actions: MessageAction[] = [
    { label: 'Upload', icon: 'upload', action: () => undefined },
    { label: 'Later', type: 'tertiary', action: () => undefined },
  ];
}
