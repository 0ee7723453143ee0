/*
 * Describes the screens around signing in and out as sets of Playwright locators. They are looked
 * up only when used, so making a set neither opens nor waits for anything. Where steps belong
 * together a method runs them, but it stops after the last click or entry: what follows is for the
 * caller to await.
 */
import type { Page } from '@playwright/test';
import { demoPassword } from '../../local-platform/content/users.ts';

/** The way in: remembered users, identity providers, or a username. */
export const loginScreen = (page: Page) => ({
  open: () => page.goto('/#/login'),
  error: page.getByRole('alert'),
  heading: page.getByRole('heading', { level: 1 }),
  withUsername: page.getByRole('button', { name: 'Sign in with Username' }),
  withProvider: (name: string) => page.getByRole('button', { name: `Sign in with ${name}` }),
  // Several buttons may match the name, and Playwright refuses to click when more than one does,
  // hence the first.
  rememberedUser: (name: string) => page.getByRole('listitem').getByRole('button', { name }).first(),
});

export const loginFormScreen = (page: Page) => {
  const screen = {
    username: page.getByLabel('Username'),
    password: page.getByRole('textbox', { name: 'Password' }),
    rememberMe: page.getByLabel('Remember Me'),
    rememberMeLabel: page.getByText('Remember Me'),
    login: page.getByRole('button', { name: 'Login' }),
    forgotten: page.getByRole('link', { name: 'Request Password Change' }),
    open: () => page.goto('/#/login/form'),
    // Opens the form by its address, leaving whatever the page shows, so a step still under way
    // there must be awaited first.
    async signIn(username: string, password = demoPassword) {
      await screen.open();
      await screen.username.fill(username);
      await screen.password.fill(password);
      await screen.login.click();
    },
  };
  return screen;
};

export const requestPasswordChangeScreen = (page: Page) => ({
  username: page.getByLabel('Username'),
  request: page.getByRole('button', { name: 'Request Password Change' }),
  done: page.getByRole('heading', { name: 'Password Reset Requested' }),
});

export const passwordChangeScreen = (page: Page) => ({
  oldPassword: page.getByLabel('Old Password'),
  newPassword: page.getByLabel('New Password'),
  change: page.getByRole('button', { name: 'Change Password' }),
  error: page.getByRole('alert'),
});

export const registrationScreen = (page: Page) => {
  const screen = {
    email: page.getByLabel('Email'),
    username: page.getByLabel('Username'),
    firstName: page.getByLabel('First Name'),
    lastName: page.getByLabel('Last Name'),
    password: page.getByRole('textbox', { name: 'Password' }),
    complete: page.getByRole('button', { name: 'Complete Registration' }),
    error: page.getByRole('alert'),
    // Leaves the e-mail and the first name as they are and does not submit; the caller presses the
    // button.
    async fill(username: string, password: string) {
      await screen.username.fill(username);
      await screen.lastName.fill('Iversen');
      await screen.password.fill(password);
    },
  };
  return screen;
};

export const mfaScreen = (page: Page) => ({
  secret: page.locator('code'),
  code: page.getByLabel('Verification Code'),
  verify: page.getByRole('button', { name: 'Verify' }),
});

/**
 * The name Go must be exact: matched by part and without regard to case, it would also be found
 * inside Logout.
 */
export const selectProjectScreen = (page: Page) => ({
  project: page.getByLabel('Project'),
  go: page.getByRole('button', { name: 'Go', exact: true }),
  logout: page.getByRole('button', { name: 'Logout' }),
});

export const tenantSelectorScreen = (page: Page) => ({
  company: page.getByRole('textbox', { name: 'Company' }),
  next: page.getByRole('button', { name: 'Next' }),
});

/** The page of the identity provider, which the local platform plays. */
export const identityProviderPage = (page: Page) => ({
  signInAs: (username: string) => page.getByRole('link', { name: `Sign in as ${username}` }),
  refuse: page.getByRole('link', { name: 'Refuse' }),
});

/** From any screen of the main area. */
export async function signOut(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Logout' }).click();
  // The dialog's button is written in two words, unlike the one that opened the dialog. Looking
  // inside the dialog keeps the click to the question.
  await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click();
}
