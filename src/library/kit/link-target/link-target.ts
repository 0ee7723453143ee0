import { Directive, computed, inject, input } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';

/** Chooses where a link opens. The native application has one view only. */
@Directive({ selector: '[knTarget]', host: { '[attr.target]': 'target()' } })
export class LinkTarget {
  readonly knTarget = input<string>();

  private readonly device = inject(DeviceService);
  protected readonly target = computed(() => (this.device.isNative() ? '_self' : this.knTarget()));
}
