import { Secret, TOTP } from 'otpauth';

/** A new secret for the user's authentication app, which the platform learns once a first code has matched. */
export class Authenticator {
  private readonly generator: TOTP;

  constructor(username: string) {
    this.generator = new TOTP({
      issuer: 'Korvane',
      issuerInLabel: false,
      label: username,
      secret: new Secret({ size: 10 }),
    });
  }

  /** In Base32. */
  get secret(): string {
    return this.generator.secret.base32;
  }

  /** What the app reads from the QR code. */
  get keyUri(): string {
    return this.generator.toString();
  }

  /** Clocks differ: the code before and the one after count as well. */
  accepts(code: string, timestamp = Date.now()): boolean {
    return this.generator.validate({ token: code, window: 1, timestamp }) !== null;
  }
}
