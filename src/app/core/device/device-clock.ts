import { Service, inject } from '@angular/core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';

/** Servers tell the time to the second, and their answer takes a moment. */
const tolerance = 5000;

/** The right time on devices whose clock is wrong: signatures and one-time codes hold for minutes only. */
@Service()
export class DeviceClock {
  private readonly window = inject(WindowWrapper);

  /** How far the device is behind, in milliseconds. */
  offset = 0;

  now(): number {
    return Date.now() + this.offset;
  }

  /** Asks the server from which the application came. False when there is nothing to put right. */
  async correct(): Promise<boolean> {
    const offset = await this.measure().catch(() => NaN);
    if (!(Math.abs(offset - this.offset) > tolerance)) return false;
    this.offset = offset;
    return true;
  }

  private async measure(): Promise<number> {
    const { headers } = await this.window.fetch('./', { method: 'HEAD', cache: 'no-store' });
    // Caches on the way answer with the time of their copy.
    const age = Number(headers.get('Age')) * 1000;
    return Date.parse(headers.get('Date') ?? '') + age - Date.now();
  }
}
