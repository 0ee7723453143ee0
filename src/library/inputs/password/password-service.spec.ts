/*
 * Checks how passwords are generated, looked up among the breached ones and rated, with the
 * network replaced by spies on fetch. Before each test a service is injected whose breach address
 * is overridden, so that the requested URL can be compared. The estimator is not replaced: the
 * rating test has it loaded for real and therefore has to wait for it.
 */
import { TestBed } from '@angular/core/testing';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { provideTranslateService } from '@ngx-translate/core';
import { BreachedPasswordsAddress, PasswordService } from './password-service';

describe('PasswordService', () => {
  let passwords: PasswordService;

  beforeEach(() => {
    const address = { provide: BreachedPasswordsAddress, useValue: 'https://breaches.example/' };
    TestBed.configureTestingModule({ providers: [provideTranslateService(), address] });
    passwords = TestBed.inject(PasswordService);
  });

  // The digest of "abc" is a9993 e364706816aba3e25717850c26c9cd0d89d.
  it.each([
    ['E364706816ABA3E25717850C26C9CD0D89D:3', true],
    ['00D4F6E8FA6EECAD2A3AA415EEC418D38EC:2', false],
  ])('finds a password among the known endings: %s', async (answer, isKnown) => {
    // The remaining 35 digits are looked for in capitals in the answer; the second answer lists
    // another ending, so the password counts as unknown.
    const fetch = vi.spyOn(window, 'fetch').mockResolvedValue(new Response(answer));
    expect(await passwords.hasBeenPwned('abc')).toBe(isKnown);
    expect(fetch.mock.calls[0]![0]).toBe('https://breaches.example/range/a9993');
  });

  it('takes a password for safe, with a warning, when the list is out of reach', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    // The failed request makes hasBeenPwned return false, which ends the loop of generate after
    // its first draw.
    vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('offline'));
    expect(await passwords.generate()).toMatch(/^[A-Za-z0-9]{21}$/);
    expect(warn).toHaveBeenCalledExactlyOnceWith('Password pwned check failed', expect.any(TypeError));
  });

  it('asks the list no longer than some seconds', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // A signal that is aborted from the start makes fetch reject at once, so the test needs no
    // real waiting.
    const timeout = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.abort());
    expect(await passwords.hasBeenPwned('abc')).toBe(false);
    expect(timeout.mock.lastCall![0]).toBeLessThan(10_000);
  });

  it('generates another password when one is known', async () => {
    // The first draw counts as known and the next one does not: the loop runs twice, and its
    // second password is returned.
    const hasBeenPwned = vi
      .spyOn(passwords, 'hasBeenPwned')
      .mockResolvedValueOnce(true)
      .mockResolvedValue(false);
    const password = await passwords.generate();
    expect(hasBeenPwned.mock.calls).toEqual([[expect.any(String)], [password]]);
    expect(hasBeenPwned.mock.calls[0]![0]).not.toBe(password);
  });

  it('rates passwords once the estimator is there', async () => {
    const weak = { score: 0, label: CommonTK.PasswordStrengthWeak };
    expect(passwords.getStrength('a')).toBeUndefined();
    // The call before returned undefined but started the import; polling goes on until the signal
    // holds the estimator.
    await vi.waitFor(() => expect(passwords.getStrength('a')).toEqual(weak), 5000);
    expect(passwords.getStrength('harbour')!.score).toBeLessThan(2);
    expect(passwords.getStrength('kV7#pq!Lw2@xZ9')!.score).toBe(4);
    expect([passwords.getStrength(''), passwords.getStrength(null)]).toEqual([undefined, undefined]);
    const {
      PasswordStrengthWeak,
      PasswordStrengthAverage,
      PasswordStrengthModerate,
      PasswordStrengthStrong,
    } = CommonTK;
    // A score of 4 has no entry among the four names and falls back to the strong one.
    expect([0, 1, 2, 3, 4].map((score) => passwords.getStrengthLabel(score))).toEqual([
      PasswordStrengthWeak,
      PasswordStrengthWeak,
      PasswordStrengthAverage,
      PasswordStrengthModerate,
      PasswordStrengthStrong,
    ]);
  });
});
