import { Directive, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { SendingForm } from '@app/core/sending-form';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';

/** The base of the forms of users and companies, which lead back to their table. */
@Directive()
export abstract class ProvisioningForm extends SendingForm {
  protected readonly table = inject(TableContainerManager, { optional: true });
  private readonly router = inject(Router);
  private readonly navigation = inject(ShellNavigationService);
  private readonly route = inject(ActivatedRoute);

  protected readonly wayBack: string = '..';

  protected back(isSaved = false): void {
    if (isSaved) this.edited = false;
    // Whoever has waited for the save to go elsewhere does so now.
    if (this.destroyRef.destroyed || this.router.currentNavigation()) return;
    this.navigation.backTo([this.wayBack], this.route);
  }
}
