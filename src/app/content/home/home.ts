import { Component } from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { MessageLevel } from '@library/foundation/message-level';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorMessage } from '../error-message/error-message';

/** The home page of a project that publishes none. */
@Component({
  selector: 'kv-home',
  imports: [ErrorMessage, TranslatePipe],
  template: `
    <kh-error-message
      [level]="level"
      [title]="keys.ContentNodeHomePageTitle | translate"
      [message]="keys.ContentNodeHomePageMessage | translate"
    />
  `,
})
export class Home {
  protected readonly keys = ShellTK;
  protected readonly level = MessageLevel.Info;
}
