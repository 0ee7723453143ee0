/*
 * Checks the frame that the sign-in screens share: the way back, the logo, the busy state and the
 * messages. The cases open real routes and drive the frame through `UserAccessManager`, as the
 * screens do, then look at what the page shows. Some follow one visit through several screens, so
 * their steps depend on each other.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { ShellTK } from '@app/core/dictionaries/shell';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { ShellService } from '@app/core/shell/shell-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { AuthProvider, ErrorType, KnRequestError, TenantAuthProvider, TenantClient } from '@sdk';
import { json, watchFetch } from '@sdk/testing/watch-fetch';
import { page } from 'vitest/browser';
import { open, startSignIn } from '../testing/open-sign-in';

/**
 * A function, because the manager can be had only after `startSignIn` has configured the test bed,
 * and each test has its own.
 */
const access = () => TestBed.inject(UserAccessManager);
/**
 * A locator looks the element up at each use, so one constant serves all tests.
 */
const alert = page.getByRole('alert');

describe('the frame of the sign-in screens', () => {
  const providers: TenantAuthProvider[] = [{ id: 1, type: AuthProvider.Okta }];

  // Matrix and query parameters must not disturb the lookup, as the first row shows. The form
  // leads back to the options only if there are providers to choose from; without them it has no
  // way back.
  it.each([
    ['/login/form;username=ada?x=1', providers, '/login'],
    ['/login/form', [], undefined],
    ['/login/request-password-change', [], '/login/form'],
    ['/login', providers, undefined],
  ])('leads from %s with the providers %j back to %s', async (address, authProviders, expected) => {
    startSignIn();
    TestBed.inject(Config).korvane.tenantSettings = { name: 'Acme', authProviders };
    await open(address);
    const back = page.getByRole('link', { name: SharedTermsTK.ActionBack });
    // The link is either awaited with its target or, where none is expected, looked up once
    // without waiting.
    if (expected) await expect.element(back).toHaveAttribute('href', expected);
    else expect(back.query()).toBeNull();
  });

  it('shows the logo of the application where that of the tenant can’t be had', async () => {
    startSignIn();
    // The address holds no valid picture, so loading it fails without any network.
    const logo = { url: 'data:image/png,nothing' };
    TestBed.inject(Config).korvane.tenantSettings = { name: 'Acme', logo };
    await open('/login');
    const picture = page.getByAltText('Korvane');
    await expect.element(picture).toHaveAttribute('src', 'assets/svg/product-logo.svg');
  });

  it('can be pressed while the application asks for something, but not while a sign-in is sent', async () => {
    // Held open by hand, so that the requests stay under way until the test answers them.
    const answer = Promise.withResolvers<Response>();
    watchFetch(() => answer.promise);
    startSignIn();
    await open('/login/form');
    // A request that belongs to no screen. It makes the application busy but must not block the
    // form. Its failure is swallowed, because the answer below is a 400 for it as well.
    void TestBed.inject(TenantClient)
      .getProjects()
      .catch(() => undefined);
    const screen = page.getByRole('main');
    // Without this wait the next line could pass simply because the request had not begun.
    await expect.poll(() => TestBed.inject(ShellService).busy).toBe(true);
    await expect.element(screen).toHaveAttribute('aria-busy', 'false');
    await page.getByLabelText(CommonTK.UsernameLabel).fill('ada');
    await page.getByLabelText(CommonTK.PasswordLabel).fill('secret');
    await page.getByRole('button', { name: SharedTermsTK.ActionLogin }).click();
    await expect.element(screen).toHaveAttribute('aria-busy', 'true');
    // Refusing the sign-in ends the sending, and the screen can be used again.
    answer.resolve(json({}, 400));
    await expect.element(screen).toHaveAttribute('aria-busy', 'false');
  });

  it('shows an error until the next screen, and one from the way there on that screen', async () => {
    startSignIn();
    await open('/login');
    access().showError(new KnRequestError('Refused <b>twice</b>'));
    await expect.element(alert).toHaveTextContent('Refused <b>twice</b>');

    // Replaces the message before it. For status 503 the user reads a general text instead of the
    // "Unavailable" of the error.
    access().showError(new KnRequestError('Unavailable', ErrorType.Server, undefined, 503));
    await expect.element(alert).toHaveTextContent(ShellTK.ErrorBusy);

    const router = TestBed.inject(Router);
    await router.navigateByUrl('/login/form');
    // The alert is emptied rather than removed, so the locator still finds it.
    await expect.element(alert).toHaveTextContent('');

    // Not awaited yet: the error has to be raised while this navigation is under way.
    const leaving = router.navigateByUrl('/login/projects');
    await expect.poll(() => router.currentNavigation()).toBeTruthy();
    // Belongs to the screen being opened, so the arrival there must not clear it as it clears the
    // errors of the screen left behind.
    access().showError(new KnRequestError('No projects'));
    await leaving;
    await expect.element(alert).toHaveTextContent('No projects');
  });

  it('shows what a denial says, with its markup and nothing that runs', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    startSignIn();
    await open('/login');
    await access().deny({ message: 'Use <strong>Acme</strong><img src="x" onerror="alert(1)">' });
    await expect.element(page.getByText('Acme')).toBeVisible();
    // The markup is kept and `onerror` is gone, which shows that the message is sanitised before
    // it is inserted.
    expect(document.querySelector('strong')?.parentElement?.innerHTML).toBe(
      'Use <strong>Acme</strong><img src="x">',
    );
    // A denial without a message takes the earlier text off the screen.
    await access().deny();
    await expect.element(page.getByText('Acme')).not.toBeInTheDocument();
  });
});
