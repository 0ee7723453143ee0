import { Location } from '@angular/common';
import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Restart } from '../restart/restart';

/**
 * Firefox never asks again for a script that failed. Whoever has pressed "Retry" twice in vain gets the page anew, but
 * not before the server answers.
 */
@Service()
export class LostScripts {
  private readonly location = inject(Location);
  private readonly restart = inject(Restart);
  private readonly router = inject(Router);
  private readonly window = inject(WindowWrapper);
  private address?: string;
  private failures = 0;

  /** For each failure to open what stands at an address. */
  async count(): Promise<void> {
    const address = this.router.currentNavigation()?.extractedUrl.toString() ?? this.router.url;
    this.failures = address === this.address ? this.failures + 1 : 1;
    this.address = address;
    if (this.failures < 3 || !(await this.hasServer())) return;
    await this.restart.forUser(() => {
      if (!this.location.isCurrentPathEqualTo(address)) this.location.go(address);
    });
  }

  private async hasServer(): Promise<boolean> {
    const request: RequestInit = { method: 'HEAD', cache: 'no-store' };
    return fetch(this.window.document.baseURI, request).then(
      ({ ok }) => ok,
      () => false,
    );
  }
}
