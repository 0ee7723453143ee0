/*
 * Checks the identifier, digest and cipher helpers against fixed patterns, known digests and round
 * trips. Digests are compared letter for letter, but enciphering is random, so its results are
 * judged by deciphering them.
 */
import { decrypt, encrypt } from './cipher';
import { hashBody, hmac, toHexString } from './digest';
import { generateUUID, isUUID } from './uuid';

describe('crypto functions', () => {
  it('makes identifiers of version 4', () => {
    expect(generateUUID()).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
    expect(isUUID('0F8FAD5B-D9CB-469F-A165-70867728950E')).toBe(true);
    // The pattern is anchored at both ends, so braces around a well-formed identifier make it
    // fail.
    expect(isUUID('{0f8fad5b-d9cb-469f-a165-70867728950e}')).toBe(false);
    expect(isUUID('0f8fad5b-d9cb-469f-70867728950e')).toBe(false);
  });

  it('agrees with published test vectors', async () => {
    expect(await toHexString('abc')).toBe('a9993e364706816aba3e25717850c26c9cd0d89d');
    expect(await hashBody('abc')).toBe('ungWv48Bz+pBQUDeXa4iI7ADYaOWF3qctBD/YfIAFa0=');
    expect(await hmac('what do ya want for nothing?', 'Jefe')).toBe(
      'W9zBRr9gdU5qBCQmCJV1x1oAPwidJzmDnexYuWTsOEM=',
    );
    expect(await hashBody('')).toBe('');
  });

  it('deciphers what the same key text enciphered', async () => {
    const first = await encrypt('key', 'grüße 😀');
    const second = await encrypt('key', 'grüße 😀');
    // A fresh random vector opens each `byteString`, so the same key and text still give different
    // results.
    expect(first.byteString).not.toBe(second.byteString);
    expect(await decrypt({ key: 'key', byteString: first.byteString })).toBe('grüße 😀');
    // The spread brings in `cryptoKey`, which `decrypt` prefers, so `key` is not used here.
    expect(await decrypt({ key: '', ...second })).toBe('grüße 😀');
    // AES-GCM authenticates the ciphertext, so a wrong key rejects instead of giving garbled text.
    await expect(decrypt({ key: 'other', byteString: first.byteString })).rejects.toThrow();
  });
});
