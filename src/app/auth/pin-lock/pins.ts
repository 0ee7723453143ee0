/*
 * Finds, writes and checks the PIN record of the signed-in user at the configured tenant. That
 * pair is read anew at each call, so the same method answers differently after another sign-in.
 * Writing replaces the whole `pins` array by the records of others plus the new one, which leaves
 * one record per owner.
 */
import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { PinRecord } from '@app/core/context/pin-record';
import { StoredContext } from '@app/core/context/stored-context';
import { Authentication } from '@app/core/session/auth-service';

export const usualTimeout = 10_000;

/** The PINs of this device, one for each user of a tenant. Only their digests are stored, and only here. */
@Service()
export class Pins {
  protected readonly config = inject(Config).korvane;
  protected readonly auth = inject(Authentication);
  protected readonly context = inject(StoredContext);

  getPin(): PinRecord | undefined {
    // The order matters: `findLast` prefers a record in `pins` to one of the same owner in
    // `knownPins`.
    const { knownPins, pins } = this.context;
    // A sign-out in another tab may forget the PIN, and what was typed here still waits behind it.
    return [...knownPins, ...pins].findLast((pin) => this.isOwn(pin));
  }

  getPinDetails(): Omit<PinRecord, 'pin'> | undefined {
    const found = this.getPin();
    if (!found) return undefined;
    const { pin: _, ...details } = found;
    return details;
  }

  async savePin(pin: string, fingerprint: boolean): Promise<void> {
    const digest = await this.hashSha256(pin);
    // Needs a signed-in user; without one the method rejects before anything is written.
    const userId = this.auth.userInfo!.id;
    const tenent = this.config.tenant!;
    const record = { pin: digest, tenent, fingerprint, userId, timeout: usualTimeout };
    this.context.pins = [...this.others, record];
  }

  changeTimeout(timeout: number): void {
    const pin = this.getPin();
    if (pin) this.context.pins = [...this.others, { ...pin, timeout }];
  }

  async verifyPin(pin: string): Promise<boolean> {
    // Without a PIN the right side is undefined, which equals no digest, so the answer is false.
    return (await this.hashSha256(pin)) === this.getPin()?.pin;
  }

  clearPin(tenant: string, userId: string): void {
    this.context.pins = this.context.pins.filter((pin) => pin.tenent !== tenant || pin.userId !== userId);
  }

  async hashSha256(text: string): Promise<string> {
    const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text));
    // Padding keeps two digits for each byte: 10 becomes "0a", not "a".
    return [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
  }

  private get others(): PinRecord[] {
    return this.context.pins.filter((pin) => !this.isOwn(pin));
  }

  private isOwn({ tenent, userId }: PinRecord): boolean {
    return tenent === this.config.tenant && userId === this.auth.userInfo?.id;
  }
}
