/*
 * Shows the name of the tenant above a sign-in screen, with a button to change it where the tenant
 * is not fixed. Changing it drops the session and the tenant, then opens the tenant selector with
 * the former name filled in.
 */
import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Authentication } from '@app/core/session/auth-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { signInRoutes } from '../sign-in-routes';

/** Names the tenant, and lets the user choose another one unless the build fixes it. */
@Component({
  selector: 'kv-tenant-heading',
  imports: [Icon, TranslatePipe],
  template: `
    <h1>{{ platform.tenantSettings?.name }}</h1>
    @if (!platform.isTenantFixed) {
      <button
        type="button"
        class="kn-action"
        [title]="keys.ActionChangeCompany | translate"
        [disabled]="disabled()"
        (click)="changeTenant()"
      >
        <kn-icon name="change" />
      </button>
    }
  `,
  styleUrl: './tenant-heading.css',
})
export class TenantHeading {
  /**
   * Lets the surrounding screen block the button, for instance while it sends something.
   */
  readonly disabled = input(false);

  protected readonly keys = VeldraTK;
  protected readonly platform = inject(Config).korvane;
  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly router = inject(Router);

  protected async changeTenant(): Promise<void> {
    // Read before it is set to null below; the selector receives it through the address and offers
    // it for correction.
    const { tenant } = this.platform;
    // Started while the tenant is still set, and not awaited, so the selector opens without
    // waiting for it.
    void this.auth.clear();
    this.platform.tenant = null;
    // Without a former tenant the parameter is left out of the address altogether.
    await this.router.navigate(signInRoutes.tenant(tenant));
    this.access.moveOn();
  }
}
