/*
 * Shows a translated title and message, with the project's logo above them if the configuration
 * has one, and a warning on top if the parent passes a `notice`.
 */
import { Component, inject, input } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ShellTK } from '@app/core/dictionaries/shell';
import { Message } from '@library/kit/message/message';
import { TranslatePipe } from '@ngx-translate/core';
import { Adornment } from '../adornment';

/** The home page of a project that publishes none, or whose own can't be had now. */
@Component({
  selector: 'kv-home',
  imports: [Adornment, Message, TranslatePipe],
  template: `
    @if (notice(); as notice) {
      <kn-message class="warning raised" icon="warningSolid">{{ notice }}</kn-message>
    }
    <section>
      @if (platform.projectLogoUrl; as logo) {
        <img kvAdornment [src]="logo" alt="" />
      }
      <h2>{{ keys.ContentNodeHomePageTitle | translate }}</h2>
      <p>{{ keys.ContentNodeHomePageMessage | translate }}</p>
    </section>
  `,
  styleUrl: './home.css',
})
export class Home {
  /**
   * Left out or empty, it shows no warning.
   */
  readonly notice = input<string>();

  /**
   * A template reaches only members of its class, so the imported keys need a field.
   */
  protected readonly keys = ShellTK;
  protected readonly platform = inject(Config).korvane;
}
