/*
 * Tries out the screen with the ways to sign in: remembered users, providers, links that name a
 * tenant and a project, and the change of tenant. Before each test a tenant with one provider and
 * password sign-in is put in place. Opening a provider is replaced by a stub that collects the
 * addresses in left, so a test reads either that list or the router's address to see which way was
 * taken.
 */
import { TestBed } from '@angular/core/testing';
import { Config } from '@app/core/config/app-config';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { SavedUsersService } from '@app/core/session/saved-users-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { AuthProvider } from '@sdk';
import { page } from 'vitest/browser';
import { causeFault } from '@sdk/testing/local-platform';
import { json, watchFetch } from '@sdk/testing/watch-fetch';
import { Sending } from '../sending';
import { ProviderSignIn } from '../provider-sign-in';
import { open, startSignIn, url } from '../testing/open-sign-in';

const button = (name: string) => page.getByRole('button', { name });

describe('kv-login', () => {
  // The provider addresses that would have been opened, in order; emptied before each test.
  let left: URL[];

  beforeEach(() => {
    startSignIn({ korvane: { tenant: undefined } });
    const { korvane } = TestBed.inject(Config);
    // The screen reads this same object, so tenant and settings have to be in place before a test
    // opens it.
    korvane.tenant = 'acme';
    korvane.tenantSettings = {
      name: 'Acme',
      rememberMe: true,
      isPasswordAuthSupported: true,
      authProviders: [
        {
          id: 1,
          type: AuthProvider.Okta,
          tenant: 'acme.okta.example',
          authorizationEndpoint: 'https://acme.okta.example/authorize',
        },
      ],
    };
    left = [];
    vi.spyOn(TestBed.inject(ProviderSignIn), 'open').mockImplementation((url) => left.push(new URL(url)));
  });

  it('signs a remembered user in the way of the last time', async () => {
    const users = TestBed.inject(SavedUsersService);
    // The two users differ in the third argument: ivo belongs to provider 1 and is sent there with
    // his name as a hint, while ada has no provider and is led to the form.
    users.add('ada', 'ada@acme.example');
    users.add('ivo', 'ivo', '1');
    await open('/login;projectId=7');
    // The name also matches the button that removes ivo, so the first match is taken.
    await button('ivo').first().click();
    await expect.poll(() => left[0]?.searchParams.get('login_hint')).toBe('ivo');
    await button('ada ada@acme.example').click();
    await expect.poll(() => url()).toBe('/login/form;username=ada;rememberMe=true;projectId=7');
  });

  it('forgets a remembered user who is not wanted any more, and signs nobody in', async () => {
    const users = TestBed.inject(SavedUsersService);
    users.add('ada');
    await open('/login');
    // The first question is declined and the second confirmed, so the user has to outlast one
    // click and disappear with the next.
    const answers = [false, true];
    vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockImplementation(async () => answers.shift());
    const remove = button(`${SharedTermsTK.ActionRemove} ada`);
    await remove.click();
    await expect.element(remove).toBeVisible();
    await remove.click();
    await expect.element(remove).not.toBeInTheDocument();
    expect(users.users).toEqual([]);
    expect(url()).toBe('/login');
  });

  it('goes on with a sign-in that the identity provider has begun', async () => {
    // The issuer is a full address with a slash at the end, the tenant of the provider a bare
    // host, and the two must still match.
    await open('/login?iss=https%3A%2F%2Facme.okta.example%2F');
    await expect.poll(() => left[0]?.host).toBe('acme.okta.example');
  });

  it('begins none with a provider that the tenant does not know', async () => {
    await open('/login?iss=https%3A%2F%2Fevil.example');
    const message = CommonTK.SsoErrorAuthenticaionFailedMessage;
    await expect.element(page.getByRole('alert')).toHaveTextContent(message);
    expect(left).toEqual([]);
  });

  it('follows a link to another tenant, also one that comes later or once more', async () => {
    await open('/login');
    const deniedRedirectURL = ['/', 'login', { tenant: 'default', projectId: 'depot' }];
    // Makes the first attempt fail, so that an error is shown. The second one leads to the same
    // address, which the route does not report as a change, so the message disappears only if the
    // screen notices the repeated link itself.
    await causeFault('/settings', { status: 503 });
    const access = TestBed.inject(UserAccessManager);
    await access.deny({ deniedRedirectURL });
    await expect.element(page.getByRole('alert')).not.toBeEmptyDOMElement();
    await access.deny({ deniedRedirectURL });
    await expect.element(page.getByRole('alert')).toBeEmptyDOMElement();
    await expect.element(page.getByRole('heading', { name: 'Harbour Works' })).toBeVisible();
    await button(VeldraTK.LoginWithUsernameLabel).click();
    await expect.poll(() => url()).toBe('/login/form;projectId=depot');
  });

  it('lets whoever follows a link sign in at once to a tenant that the device knows', async () => {
    // This request never ends, so Sending can only turn off if the screen does not wait for
    // settings it already has. Acme in the link has to count as the acme of the configuration.
    watchFetch(() => new Promise(() => undefined));
    await open('/login;tenant=Acme;projectId=7');
    await expect.poll(() => TestBed.inject(Sending).isOn()).toBe(false);
  });

  it('leads a link straight to the form of a tenant that has nothing else', async () => {
    // With a password and no provider the form is the only way in, so the screen is passed over.
    // The project must survive that step.
    watchFetch(() => json({ name: 'Depot', isPasswordAuthSupported: true }));
    await open('/login;tenant=depot;projectId=7');
    await expect.poll(() => url()).toBe('/login/form;projectId=7');
  });

  it('lets the user correct the name of the tenant, and says no more what has ended there', async () => {
    await open('/login');
    await TestBed.inject(UserAccessManager).deny({ message: 'Your session has ended.' });
    const message = page.getByText('Your session has ended.');
    await expect.element(message).toBeVisible();
    // The change clears the tenant in the configuration along with the message, but keeps the old
    // name in the field for correction.
    await button(VeldraTK.ActionChangeCompany).click();
    await expect.element(message).not.toBeInTheDocument();
    await expect.element(page.getByLabelText(CommonTK.CompanyLabel)).toHaveValue('acme');
    expect(TestBed.inject(Config).korvane.tenant).toBeNull();
  });
});
