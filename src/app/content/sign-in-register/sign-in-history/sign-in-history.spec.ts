/*
 * Runs the history screen against a test platform and the offline queue, and checks whom it takes
 * as signed in. Each test starts with one open stay on the platform, then changes the queue or
 * makes requests fail. The outcome is read from the page: a link to sign out or a button to sign
 * in.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Client, Definition, FormData, FormDataClient, PublishedContent, generateUUID } from '@sdk';
import { page } from 'vitest/browser';
import { OfflineFormStatus } from '../../queue/offline-form-info';
import { OfflineQueue } from '../../queue/offline-queue';
import { OwnPlatform } from '../../testing/own-platform';
import { startContent } from '../../testing/signed-in';
import { SignInRecords } from '../sign-in-records';
import { SignInHistory } from './sign-in-history';

/**
 * Spread over the stored stay, this gives the same record after the sign-out. The newest step
 * comes first in the history, so the sign-in is what remains beneath it.
 */
const leaving = {
  signOut: '2027-01-01T17:00:00',
  _state: 'SignedOut',
  _action: 'SignOut',
  _history: [
    { state: 'SignedIn', action: 'SignOut' },
    { state: 'Start', action: 'SignIn' },
  ],
};

let platform: OwnPlatform;
let form: Definition;
let stored: FormData;

const queue = () => TestBed.inject(OfflineQueue);
const departure = page.getByRole('link', { name: new RegExp(VeldraTK.SignInSignOutButtonLabel) });
const arrival = page.getByRole('button', { name: VeldraTK.SignInSignInButtonLabel });

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  platform = await OwnPlatform.start();
  await startContent(platform, [SignInRecords]);
  // The screen may navigate by itself, so the router is silenced and its calls can be counted.
  vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  // Forms left in the queue would be laid over the platform's records and change who counts as
  // signed in.
  for (const { id } of await queue().list()) await queue().delete(id);
  form = await TestBed.inject(PublishedContent).getForm('sign-in');
  const place = { projectId: 'harbour', preview: false, bucket: 'sign-in' };
  // Saved past the queue, so the platform knows the stay and nothing waits on the device.
  stored = await new FormDataClient(TestBed.inject(Client), place).save({
    id: generateUUID(),
    location: { _id: '3', _display: 'West tower' },
    signIn: '2027-01-01T08:00:00',
    _definitionIdentifier: 'sign-in',
    _definitionVersion: 1,
    _state: 'SignedIn',
    _action: 'SignIn',
    _history: [{ state: 'Start', action: 'SignIn' }],
  });
});

it('counts what waits on the device, unless the platform will never take it', async () => {
  TestBed.createComponent(SignInHistory);
  await expect.element(departure.getByText('West tower')).toBeVisible();
  await queue().save({ ...stored, ...leaving }, form);
  await expect.element(arrival).toBeVisible();
  // A conflicted form is left out of the list, so the platform's open stay shows again.
  await queue().save({ ...stored, ...leaving }, form, { status: OfflineFormStatus.Conflicted });
  await expect.element(departure).toBeVisible();

  await queue().save({ ...stored, ...leaving }, form);
  await expect.element(arrival).toBeVisible();
  // The refusal stays with the queued form, and its last step is then taken off: the user is still
  // signed in.
  await platform.failWhile('form-data/sign-in', { method: 'PUT', status: 413 }, () =>
    expect(queue().upload(stored.id!)).rejects.toThrow(),
  );
  // The upload is called directly here, without sendForm, which would announce the failure. The
  // test has to do it, or the screen would not load again.
  queue().emitAddition();
  await expect.element(departure).toBeVisible();
});

it.each([
  ['', {}],
  [' with the sign-out', leaving],
])('calls nobody signed in whose sign-in was refused%s, and says so', async (_, rest) => {
  // The stay from the setup is ended on the platform first; otherwise it would still be open and
  // hide what is tested.
  await queue().save({ ...stored, ...leaving }, form);
  await queue().upload(stored.id!);
  // A new id without a revision makes this a record that the platform has never held. Only then
  // does a refusal count against the sign-in itself.
  const arriving = { ...stored, ...rest, id: generateUUID(), _rev: undefined };
  await queue().save(arriving, form);
  await platform.failWhile('form-data/sign-in', { method: 'PUT', status: 413 }, () =>
    expect(queue().upload(arriving.id)).rejects.toThrow(),
  );
  TestBed.createComponent(SignInHistory);
  const row = page.getByRole('link', { name: new RegExp(VeldraTK.SignInRefusedMessage) });
  await expect.element(row).toHaveAttribute('href', expect.stringContaining(arriving.id));
  await expect.element(arrival).toBeVisible();
  // The refused entry is still open in the list, and that alone keeps the screen from leading on
  // to the form.
  expect(TestBed.inject(Router).navigate).not.toHaveBeenCalled();
});

it('offers what it knows while the platform fails, and then all again', async () => {
  // This first load fills what the service knows; a failed request later leaves that untouched.
  await TestBed.inject(SignInRecords).load();
  await platform.failWhile('form-data/sign-in', { status: 500, body: {} }, async () => {
    TestBed.createComponent(SignInHistory);
    await expect.element(page.getByRole('alert')).toBeVisible();
    await expect.element(departure).toBeVisible();
  });
  await page.getByRole('button', { name: SharedTermsTK.ActionRetry }).click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await expect.element(departure).toBeVisible();
});

it('keeps the stay for starts without a network, but not among what belongs to the next user by then', async () => {
  const records = TestBed.inject(SignInRecords);
  const isKept = () => !!localStorage.getItem('VeldraSignIn');
  await records.load();
  expect(isKept()).toBe(true);
  // A load that no longer owns the session neither writes nor deletes the entry. Without this line
  // the one from the first load would remain and the last check would fail.
  localStorage.removeItem('VeldraSignIn');
  localStorage.setItem('KnUser', '{"id":"next"}');
  await records.load();
  expect(isKept()).toBe(false);
});

it('leads on to the form only those who are nowhere and have opened nothing', async () => {
  const { navigate } = TestBed.inject(Router);
  TestBed.createComponent(SignInHistory);
  await expect.element(departure).toBeVisible();
  expect(navigate).not.toHaveBeenCalled();
  // The user is nowhere from now on, but this reload comes from the queue and is not the first one
  // of the screen.
  await queue().save({ ...stored, ...leaving }, form);
  await expect.element(arrival).toBeVisible();
  expect(navigate).not.toHaveBeenCalled();
  TestBed.createComponent(SignInHistory);
  // The second screen loads for the first time with no open stay. It navigates only after that
  // load, hence the polling.
  await expect.poll(() => vi.mocked(navigate).mock.calls.length).toBe(1);
});
