/*
 * Writes through one instance and reads back through another, as after a restart, with
 * localStorage between them. A crash is played by putting an older enciphered text back, while the
 * history that DurableToken keeps stays as it is.
 */
import { Environment } from '../environment';
import { forgetVisits } from '../testing/start-core';
import { LocalTokenStorage } from './local-token-storage';

const start = (appSecret = 'secret') =>
  new LocalTokenStorage(localStorage, { korvane: { appSecret } } as Environment);

describe('LocalTokenStorage', () => {
  beforeEach(forgetVisits);

  it('keeps the refresh token enciphered, never twice in the same way', async () => {
    const texts = [];
    for (let write = 0; write < 2; write++) {
      await start().setRefreshToken('refresh');
      texts.push(localStorage.getItem('KnRefreshToken'));
      expect(await start().getRefreshToken()).toBe('refresh');
    }
    // Two enciphered texts and the plain word: three distinct values only if neither text repeats
    // the other or is the word itself.
    expect(new Set([...texts, 'refresh']).size).toBe(3);
    await expect(start('other').getRefreshToken()).rejects.toThrow();
  });

  it('lets a sign-out win over a token that is still being enciphered', async () => {
    const storage = start();
    // Not awaited: the sign-out raises the write count while this one is enciphering, so it finds
    // itself outdated and stores nothing.
    const write = storage.setRefreshToken('refresh');
    await storage.setRefreshToken(null);
    await write;
    expect(localStorage.getItem('KnRefreshToken')).toBeNull();
  });

  it('knows what became of a token although the browser died before the store reached the disk', async () => {
    await start().setRefreshToken('first');
    const onDisk = localStorage.getItem('KnRefreshToken')!;
    const die = () => localStorage.setItem('KnRefreshToken', onDisk);
    const storage = start();
    expect(await storage.hasEnded()).toBe(false);
    await storage.setRefreshToken('second');
    await storage.setRefreshToken('third');
    die();
    // Polled, because setRefreshToken does not wait for the history, and a new instance has a
    // queue of its own.
    await expect.poll(() => start().getRefreshToken()).toBe('third');

    await storage.setRefreshToken(null);
    await storage.setRefreshToken('of the next user');
    die();
    // The next user's sign-in replaces no token, but the list of ended ones is carried over, with
    // 'first' in it.
    await expect.poll(() => start().hasEnded()).toBe(true);
    expect(await start().getRefreshToken()).toBeNull();
  });

  it('removes what is emptied', () => {
    const storage = start();
    storage.token = 'token';
    expect(start().token).toBe('token');
    storage.token = '';
    expect(localStorage.getItem('KnToken')).toBeNull();
  });
});
