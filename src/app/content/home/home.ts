import { Component, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ShellTK } from '@app/core/dictionaries/shell';
import { TranslatePipe } from '@ngx-translate/core';

/** The home page of a project that publishes none. */
@Component({
  selector: 'kv-home',
  imports: [TranslatePipe],
  template: `
    <section>
      @if (platform.projectLogoUrl; as logo) {
        <img [src]="logo" alt="" />
      }
      <h2>{{ keys.ContentNodeHomePageTitle | translate }}</h2>
      <p>{{ keys.ContentNodeHomePageMessage | translate }}</p>
    </section>
  `,
  styleUrl: './home.css',
})
export class Home {
  protected readonly keys = ShellTK;
  protected readonly platform = inject(Config).korvane;
}
