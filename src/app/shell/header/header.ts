/*
 * Gives the header template what it shows and acts on: the drawers it is handed, a title, the
 * dictionaries and the shell's state. The only logic of its own marks the bar with the class
 * preview while the shell is in that mode.
 */
import { Component, inject, input } from '@angular/core';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Environment } from '@app/core/environment';
import { ShellDrawer, ShellMode, ShellService } from '@app/core/shell/shell-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { FeatureFlag } from '@library/foundation/feature-flag';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { StoredFormsCounter } from '../offline-forms/stored-forms-counter';

/** The bar over the signed-in screens. */
@Component({
  selector: 'kh-header',
  imports: [FeatureFlag, Icon, TranslatePipe],
  templateUrl: './header.html',
  styleUrl: './header.css',
  host: { class: 'kn-app-bar', role: 'banner', '[class.preview]': 'isPreview()' },
})
export class Header {
  /**
   * The drawers come in as template references from the frame around the header, and stay
   * undefined where there is none.
   */
  readonly menuDrawer = input<ShellDrawer>();
  readonly rightDrawer = input<ShellDrawer>();
  readonly title = input<string>();

  /**
   * Templates reach only members of their class, so the imported dictionaries are repeated as
   * fields.
   */
  protected readonly sharedTK = SharedTermsTK;
  protected readonly shellTK = ShellTK;
  protected readonly veldraTK = VeldraTK;
  protected readonly shell = inject(ShellService);
  protected readonly stored = inject(StoredFormsCounter);
  protected readonly navigation = inject(ShellNavigationService);
  /** The build decides what its users see. */
  protected readonly isModeFixed = !!inject(Environment).korvane.preview;

  protected isPreview(): boolean {
    // Read anew at each check of the host binding, so the class follows a change of mode.
    return this.shell.mode === ShellMode.Preview;
  }
}
