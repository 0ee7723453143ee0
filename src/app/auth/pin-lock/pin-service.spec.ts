/*
 * Drives PinService through the real lock screens in a browser, typing on the keyboard and finding
 * each screen by its heading. The promise of init() gives true when the user may go on and false
 * when the session has ended. A second start() within a test plays the next visit: the core is
 * new, but the PINs stored by the first are still there. Answers of the server and the device are
 * mocked where a test depends on them.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page, userEvent } from 'vitest/browser';
import { StoredContext } from '@app/core/context/stored-context';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Restart } from '@app/core/restart/restart';
import { AppDeviceService } from '@app/core/device/app-device-service';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { DeviceService } from '@library/foundation/device/device-service';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { Client, ErrorType, KnRequestError } from '@sdk';
import { PinService } from './pin-service';
import { usualTimeout } from './pins';
import { PinSettings } from './pin-settings/pin-settings';

/**
 * Gives the screens that the service opens a place to appear in.
 */
@Component({ imports: [ModalContainer], template: '<kn-modal-container />' })
class Host {}

/**
 * Has the settings in the page too, for a PIN that is chosen there and not before the lock.
 */
@Component({ imports: [ModalContainer, PinSettings], template: '<kv-pin-input /><kn-modal-container />' })
class Profile {}

/**
 * The pad listens on the document, so no field needs the focus first.
 */
const enter = (pin: string) => userEvent.keyboard(pin);
const button = (name: string) => page.getByRole('button', { name });
const heading = (name: string) => page.getByRole('heading', { name });

/**
 * The user info is set without a login, and before the service is made, because PINs belong to a
 * user. With desktopPin on, init() asks even a user without a PIN to choose one.
 */
function start(user = 'ada', flags = { desktopPin: true }) {
  startCore({ flags, routes: [{ path: '**', children: [] }] });
  TestBed.inject(Authentication).userInfo = { id: user, username: user } as never;
  TestBed.createComponent(Host);
  return TestBed.inject(PinService);
}

beforeEach(forgetVisits);

it('sets a PIN up, twice alike, and asks each user for the own one', async () => {
  const opened = start().init();
  await expect.element(heading(VeldraTK.PINSetupCreatePINLabel)).toBeVisible();
  // The browser's own keys are none of it, and a heavy hand holds a digit down.
  await enter('{Control>}0{/Control}{1>3}{/1}234');
  await expect.element(heading(VeldraTK.PINSetupConfirmPINLabel)).toBeVisible();
  // One digit off from 1234, so the repetition is refused.
  await enter('1235');
  await expect.element(page.getByText(VeldraTK.PINSetupErrorCheckNotMatch)).toBeVisible();
  // Taking back one digit leaves 1, which the 234 below completes to 1234. The fifth key then
  // comes within the pad's pause of 250 ms: the pad hands over the first four at once and counts
  // that key as the start of the next entry.
  await enter('12');
  const takeBack = page.getByRole('button', { name: SharedTermsTK.ActionDelete });
  const symbol = takeBack.element().querySelector('svg')!;
  expect(getComputedStyle(symbol).fill).toBe(getComputedStyle(takeBack.element()).color);
  await takeBack.click();
  // Faster than the last dot of the first shows.
  await enter('2341234');
  expect(await opened).toBe(true);
  // The quotes matter: the digits could turn up by chance inside a digest, but a value of exactly
  // 1234 would be the PIN itself.
  expect(JSON.stringify(TestBed.inject(StoredContext).pins)).not.toContain('"1234"');

  const again = start().init();
  await expect.element(heading(VeldraTK.PINCheckEnterPINLabel)).toBeVisible();
  await enter('9999');
  await expect.element(page.getByText(VeldraTK.PINCheckErrorIncorrectPIN)).toBeVisible();
  // Whoever notices the mistake types on at once.
  await enter('99991234');
  expect(await again).toBe(true);

  // The same browser holds a PIN for ada, but noor has none yet and has to create one.
  void start('noor').init();
  await expect.element(heading(VeldraTK.PINSetupCreatePINLabel)).toBeVisible();
});

it('lets no dialog of the page, key or closing past the lock, and a forgotten PIN cost the password', async () => {
  const pins = start();
  await pins.savePin('1234', false);
  const opened = pins.init();
  const modals = TestBed.inject(ModalService);
  // Neither this alert, nor closeAll, nor Escape may remove or cover the lock: the click on the
  // forgotten PIN below gets through only while the lock is on top.
  void modals.openAlert({ title: 'Upload failed' });
  modals.closeAll();
  await userEvent.keyboard('{Escape}');
  // An answer of the server, unlike a lost connection, keeps the password screen open for another
  // try.
  const refusal = new KnRequestError('Bad Request', ErrorType.Unknown, { error: 'invalid_grant' }, 400);
  // The first call uses up the rejection and later ones resolve, whatever password they bring;
  // that the typed one was sent is checked at the end.
  const check = vi.spyOn(TestBed.inject(Client), 'checkPassword').mockRejectedValueOnce(refusal);
  check.mockResolvedValue();
  await page.getByRole('button', { name: VeldraTK.PINCheckForgotPINLabel }).click();
  const password = page.getByRole('textbox', { name: VeldraTK.PINPasswordCheckVerifyPasswordLabel });
  const next = page.getByRole('button', { name: SharedTermsTK.ActionNext });
  await password.fill('secrte');
  await next.click();
  await expect.element(page.getByText(CommonTK.LoginErrorInvalidUsernameOrPassword)).toBeVisible();
  await password.fill('secret');
  await next.click();
  await expect.element(heading(VeldraTK.PINSetupCreatePINLabel)).toBeVisible();
  await enter('4321');
  await expect.element(heading(VeldraTK.PINSetupConfirmPINLabel)).toBeVisible();
  await enter('4321');
  expect(await opened).toBe(true);
  expect(check).toHaveBeenLastCalledWith({ username: 'ada', password: 'secret' });
  // The new PIN must have been saved under the same user, not merely have opened the lock.
  expect(await pins.verifyPin('4321')).toBe(true);
});

it('lets its user out while a save runs on, whatever the page asks meanwhile', async () => {
  const pins = start();
  const auth = TestBed.inject(Authentication);
  // A real login this time, since the test ends by asking whether the session is over.
  await auth.login({ username: 'inspector', password: 'veldra-demo-1' });
  await pins.savePin('1234', false);
  const opened = pins.init();
  const editedData = TestBed.inject(EditedDataService);
  editedData.setEditedStatus({}, true);
  const save = Promise.withResolvers<void>();
  // The rejection below is intended; without this catch it would count as unhandled and fail the
  // run.
  editedData.followSave(save.promise).catch(() => undefined);
  await page.getByRole('button', { name: SharedTermsTK.ActionLogout }).click();
  // Comes while the logout is waiting for its confirmation, and must neither cover that question
  // nor take its place, or the click on the confirming button would fail.
  void TestBed.inject(ModalService).openAlert({ title: 'Somebody else has changed the form' });
  save.reject(new Error('Conflict'));
  await page.getByRole('button', { name: ShellTK.LogOutModalActionConfirm }).click();
  // The lock ends with false: its user is out, not let in.
  expect([await opened, auth.isAuthenticated]).toEqual([false, false]);
});

it('recognises a face when its user comes back, once, and again when asked to', async () => {
  const pins = start();
  // The second argument allows recognition by the device; the other tests leave it off.
  await pins.savePin('1234', true);
  // Fails at once, like a face that isn't recognised.
  const show = vi.fn((_config: object, _done: () => void, fail: () => void) => fail());
  const Fingerprint = { isAvailable: (done: (kind: string) => void) => done('face'), show };
  Object.assign(window, { Fingerprint });
  onTestFinished(() => void Reflect.deleteProperty(window, 'Fingerprint'));
  // The page is away before the lock opens, so the prompt has to wait for the focus.
  window.dispatchEvent(new Event('blur'));
  const opened = pins.init();
  const again = page.getByRole('button', { name: VeldraTK.FaceIDLabel });
  await expect.element(again).toBeVisible();
  // The button is there already, which shows that the device was found and only the asking waits.
  expect(show).not.toHaveBeenCalled();
  // The prompt of the system takes the focus and gives it back.
  for (const type of ['focus', 'blur', 'focus']) window.dispatchEvent(new Event(type));
  await expect.element(page.getByText(VeldraTK.PINCheckErrorFaceIDFail)).toBeVisible();
  // The second focus must not ask again, or each prompt would lead to the next.
  expect(show).toHaveBeenCalledOnce();
  // From here on the prompt stays open until the test calls the function it was given; the promise
  // hands that function out once show() has run.
  const answer = new Promise<() => void>((resolve) => show.mockImplementation((_, done) => resolve(done)));
  await again.dblClick();
  // One call from the return and one from the double click, whose second click finds a prompt
  // open.
  expect(show).toHaveBeenCalledTimes(2);
  (await answer)();
  expect(await opened).toBe(true);
});

it.each([
  [
    'before the lock',
    (pins: PinService) => {
      void pins.init();
      return button(VeldraTK.PINCheckForgotPINLabel).click();
    },
  ],
  ['in the settings', (pins: PinService) => void pins.showPinReset()],
])('asks nobody for a password who has none, and changes no PIN without it %s', async (_, reset) => {
  const pins = start();
  // Replaced before the password screen is built, because that reads hasPassword once, when it is
  // made. It has to be false: a missing value counts as having a password.
  TestBed.inject(Authentication).userInfo = { id: 'ada', username: 'ada', hasPassword: false } as never;
  await pins.savePin('1234', false);
  await reset(pins);
  await expect.element(page.getByText(VeldraTK.PINNewSignInMessage)).toBeVisible();
  // No field at all, neither for a password nor for a new PIN, so the old PIN can't be replaced
  // from here.
  expect(page.getByRole('textbox').elements()).toEqual([]);
});

// All three are valid JSON, so parsing alone doesn't catch them: a list without a real entry, an
// object that is no list, and a string. The user is asked to create a PIN instead of meeting an
// error.
it.each(['[null]', '{}', '"x"'])('takes %s in the place of the PINs for none', async (stored) => {
  localStorage.setItem('VeldraPins', stored);
  void start().init();
  await expect.element(heading(VeldraTK.PINSetupCreatePINLabel)).toBeVisible();
});

it('ends with the session, and keeps the PIN for the next one', async () => {
  const pins = start();
  await pins.savePin('1234', false);
  const opened = pins.init();
  await expect.element(heading(VeldraTK.PINCheckEnterPINLabel)).toBeVisible();
  // Plays a session that ends without the button on the lock, as from another window. Only the
  // button's way clears the PIN.
  TestBed.inject(Authentication).logouts.next();
  expect(await opened).toBe(false);
  expect(pins.getPinDetails()).toBeDefined();
});

it('takes the PIN that was chosen in another tab, and still the own one once a sign-out there forgot it', async () => {
  const pins = start();
  await pins.savePin('1234', false);
  const here = localStorage.getItem('VeldraPins')!;
  const digest = await pins.hashSha256('4321');
  // Writes what another tab would store: the same entry with the digest of 4321 in place of the
  // old one.
  localStorage.setItem('VeldraPins', JSON.stringify([{ ...JSON.parse(here)[0], pin: digest }]));
  // The storage is read again at the check; a copy kept from savePin would still want 1234.
  expect(await pins.verifyPin('4321')).toBe(true);
  localStorage.removeItem('VeldraPins');
  // With the entry gone, the PIN chosen in this tab counts again: 1234, and not the 4321 that was
  // read in between.
  expect(await pins.verifyPin('1234')).toBe(true);
});

// Both rows begin a new PIN, one from the open application and one from the lock itself, and both
// are cut off by a new lock before the repetition is typed.
it.each([
  ['by the settings', (pins: PinService) => void pins.showPinReset()],
  ['before the lock', () => void leave().then(() => button(VeldraTK.PINCheckForgotPINLabel).click())],
])('lets nobody finish a new PIN that was begun %s', async (_, begin) => {
  const pins = start();
  await pins.savePin('1234', false);
  vi.spyOn(TestBed.inject(Client), 'checkPassword').mockResolvedValue();
  const opened = pins.init();
  await enter('1234');
  await opened;
  begin(pins);
  await page.getByRole('textbox').fill('secret');
  await button(SharedTermsTK.ActionNext).click();
  await expect.element(heading(VeldraTK.PINSetupCreatePINLabel)).toBeVisible();
  await enter('4321');
  await expect.element(heading(VeldraTK.PINSetupConfirmPINLabel)).toBeVisible();
  await leave();
  // The same digits would have completed the repetition. They must reach the lock instead, where
  // 1234 still counts, so 4321 is refused.
  await enter('4321');
  await expect.element(page.getByText(VeldraTK.PINCheckErrorIncorrectPIN)).toBeVisible();
  // A Back button would mean that a screen of the interrupted change is still there.
  expect(button(SharedTermsTK.ActionBack).elements()).toEqual([]);
});

/**
 * Waits for the lock between leaving and coming back, so callers go on with it open. Leaving locks
 * at once, however long the chosen time is.
 */
async function leave(): Promise<void> {
  window.dispatchEvent(new Event('blur'));
  await expect.element(heading(VeldraTK.PINCheckEnterPINLabel)).toBeVisible();
  window.dispatchEvent(new Event('focus'));
}

describe('on a phone whose company asks for no PIN', () => {
  const startPhone = () => start('ada', { desktopPin: false });

  // Mocked on the prototype, so that it holds for whichever instance a start() makes.
  beforeEach(() => void vi.spyOn(DeviceService.prototype, 'isNative').mockReturnValue(true));

  it('asks whoever has chosen one, after each start but those of the application itself', async () => {
    const pins = startPhone();
    // No PIN is required and none chosen, so init() lets the user in without a screen.
    expect(await pins.init()).toBe(true);
    vi.spyOn(TestBed.inject(Client), 'checkPassword').mockResolvedValue();
    TestBed.createComponent(Profile);
    await button(VeldraTK.PINResetTitle).click();
    await page.getByRole('textbox').fill('secret');
    await button(SharedTermsTK.ActionNext).click();
    await expect.element(heading(VeldraTK.PINSetupCreatePINLabel)).toBeVisible();
    await enter('1234');
    await expect.element(heading(VeldraTK.PINSetupConfirmPINLabel)).toBeVisible();
    await enter('1234');
    // The typing returns before the PIN is saved and the screens are closed. Another start before
    // both have happened could miss the PIN.
    await expect.poll(() => pins.getPin()).toBeDefined();
    await expect.poll(() => TestBed.inject(ModalService).isLocked()).toBe(false);

    // Announces a restart by the application itself while it is open. That spares the next start
    // the PIN, and only that one: the start after it asks again.
    TestBed.inject(Restart).begins.next();
    expect(await startPhone().init()).toBe(true);

    const opened = startPhone().init();
    await expect.element(heading(VeldraTK.PINCheckEnterPINLabel)).toBeVisible();
    // News may come before anybody has typed.
    TestBed.inject(Restart).begins.next();
    await enter('1234');
    expect(await opened).toBe(true);
    // Exactly the usual time away is enough, since the comparison includes the limit.
    TestBed.inject(AppDeviceService).resume.next(usualTimeout);
    await expect.element(heading(VeldraTK.PINCheckEnterPINLabel)).toBeVisible();
    // Whoever finds the phone now can't get past the lock by another start.
    TestBed.inject(Restart).begins.next();
    void startPhone().init();
    await expect.element(heading(VeldraTK.PINCheckEnterPINLabel)).toBeVisible();
  });
});
