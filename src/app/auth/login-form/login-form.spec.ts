/*
 * Drives the form in a browser page: it fills in the fields, presses Enter and looks at the
 * requests, the alert, the focus and the router. Tests that need a certain answer put their own
 * fetch in place with watchFetch, while the others sign in against what startSignIn has set up.
 */
import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { NavigationEnd, Router } from '@angular/router';
import { ShellTK } from '@app/core/dictionaries/shell';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { page, userEvent } from 'vitest/browser';
import { open, startSignIn, url } from '../testing/open-sign-in';

const username = page.getByLabelText(CommonTK.UsernameLabel);
const password = page.getByLabelText(CommonTK.PasswordLabel);

/**
 * Enter is pressed in the password field, which submits the form without a click on the button.
 */
async function signIn(name: string, secret: string): Promise<void> {
  await userEvent.fill(username, name);
  await userEvent.fill(password, secret);
  await userEvent.keyboard('{Enter}');
}

describe('kv-login-form', () => {
  beforeEach(() => startSignIn());

  it('sends nothing for a name of blanks', async () => {
    const { requests } = watchFetch();
    await open('/login/form');
    await signIn('  ', 'secret');
    await expect.element(page.getByText(SharedTermsTK.ValidatorValueRequired)).toBeVisible();
    expect(requests).toEqual([]);
  });

  // Only invalid_grant is answered with a text about the credentials, the platform's own
  // description first. The description that comes with invalid_client is not shown. The undefined
  // refusal stands for a request that finds no network.
  it.each([
    [{ error: 'invalid_grant', error_description: 'Locked for an hour' }, 'Locked for an hour'],
    [{ error: 'invalid_grant' }, CommonTK.LoginErrorInvalidUsernameOrPassword],
    [{ error: 'invalid_client', error_description: 'Unknown application' }, ShellTK.ErrorUnhandled],
    [undefined, ShellTK.ErrorCheckConnectivity],
  ])('answers the refusal %j with "%s"', async (refusal, message) => {
    watchFetch(() => (refusal ? json(refusal, 400) : noNetwork()));
    await open('/login/form');
    await signIn('ada', 'secret');
    await expect.element(page.getByRole('alert')).toHaveTextContent(message);
    await expect.element(page.getByRole('button', { name: SharedTermsTK.ActionLogin })).toBeEnabled();
  });

  it('follows the address, where the query counts for more', async () => {
    // The name is given twice, and the one of the query wins. As it fills the first field, the
    // focus goes to the password.
    await open('/login/form;username=ada;projectId=harbour?username=%20inspector');
    await expect.element(password).toHaveFocus();
    // Keeps the address of each finished navigation, so that one passed through quickly is still
    // found.
    const visited: string[] = [];
    TestBed.inject(Router).events.subscribe(
      (event) => event instanceof NavigationEnd && visited.push(event.url),
    );
    // The sign-in succeeds despite the blanks around the name, since the form trims it first.
    await signIn(' inspector ', 'veldra-demo-1');
    // The project screen goes on by itself.
    await expect.poll(() => visited).toContain('/login/projects;projectId=harbour');
  });

  it('hands the password on for a forced change, outside the history of the window', async () => {
    await open('/login/form');
    await signIn('newcomer', 'veldra-demo-1');
    await expect.poll(() => url()).toBe('/password-change');
    // The router keeps info for the one navigation only, whereas state is written to the browser's
    // history. The password must therefore show up in the former and not in the latter.
    const { info } = TestBed.inject(Router).lastSuccessfulNavigation()!.extras;
    expect(info).toEqual({ password: 'veldra-demo-1' });
    expect(JSON.stringify(TestBed.inject(Location).getState())).not.toContain('veldra-demo-1');
  });
});
