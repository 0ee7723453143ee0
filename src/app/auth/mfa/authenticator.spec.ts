/*
 * Checks Authenticator against the otpauth library itself, which here plays the app on the user's
 * phone.
 */
import { Secret, TOTP } from 'otpauth';
import { Authenticator } from './authenticator';

it('tells the authentication app all that it needs', () => {
  const authenticator = new Authenticator('ada archer@acme');
  // Ten random bytes are 80 bits, which make 16 Base32 characters without padding.
  expect(authenticator.secret).toMatch(/^[A-Z2-7]{16}$/);
  expect(authenticator.keyUri).toBe(
    `otpauth://totp/ada%20archer%40acme?issuer=Korvane&secret=${authenticator.secret}&algorithm=SHA1&digits=6&period=30`,
  );
});

it.each([
  [-60, false],
  [-30, true],
  [0, true],
  [30, true],
  [60, false],
])('accepts a code from %d seconds away: %s', (seconds, expected) => {
  // The time is a multiple of 30 seconds, so 30 seconds away is the neighbouring code and 60 is
  // two codes away.
  vi.useFakeTimers({ now: 1_700_000_010_000 });
  const authenticator = new Authenticator('ada');
  const app = new TOTP({ secret: Secret.fromBase32(authenticator.secret) });
  const code = app.generate({ timestamp: Date.now() + seconds * 1000 });
  expect(authenticator.accepts(code)).toBe(expected);
  expect([code.slice(1), `${code}0`].some((other) => authenticator.accepts(other))).toBe(false);
  vi.useRealTimers();
});
