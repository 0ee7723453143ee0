import { Component, computed, inject, input, linkedSignal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { ProjectStructure } from '@app/content/navigation/project-structure';
import { ShellTK } from '@app/core/dictionaries/shell';
import { ShellService } from '@app/core/shell/shell-service';
import { DeviceService } from '@library/foundation/device/device-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { Panel } from '@library/kit/panel/panel';
import { TranslatePipe } from '@ngx-translate/core';
import { NavItem } from './nav-item';

/** The menu: what the project publishes, as far as the user may open it. */
@Component({
  selector: 'kh-nav',
  imports: [Icon, NavItem, Panel, RouterLink, TranslatePipe],
  templateUrl: './nav.html',
  styleUrls: ['./menu-entry.css', './nav.css'],
})
export class Nav {
  /** The project's logo. */
  readonly img = input<string>();

  protected readonly sharedTK = SharedTermsTK;
  protected readonly shellTK = ShellTK;
  protected readonly shell = inject(ShellService);
  protected readonly navigation = inject(ShellNavigationService);
  protected readonly structure = inject(ProjectStructure);
  /** Nothing is known, and nobody could be asked. */
  protected readonly isMissing = computed(
    () => !this.navigation.structure && this.structure.state() === 'failed',
  );
  /** A logo that does not load, without a network perhaps, leaves its place to the bar. */
  protected readonly logo = linkedSignal(this.img);
  /** Its web views leave parts of a panel blank that was out of sight. */
  protected readonly forceReflow = inject(DeviceService).isIosMobile();
  private readonly panel = viewChild.required(Panel);

  constructor() {
    this.shell.menuOpened
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.forceReflow && this.panel().reflow());
  }

  protected isHomeActive(): boolean {
    const { current, structure } = this.navigation;
    return !!structure && current?.nodeId === structure.nodeId;
  }
}
