import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { PlatformConfig } from '@app/core/config/platform-config';
import { StoredContext } from '@app/core/context/stored-context';
import { AppDeviceService } from '@app/core/device/app-device-service';
import { NativePluginApis, PushPayload } from '@app/core/device/native-plugins';
import { PushStandIn, provideNativePlugins } from '@app/core/device/testing/push-stand-in';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { AtWork } from '@library/foundation/device/at-work';
import { ModalService } from '@library/kit/modal/modal.service';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { Client, StructureNodeType, TenantSettings, UserInfo } from '@sdk';
import { page } from 'vitest/browser';
import { NotificationService } from './notification-service';
import { PushNotificationHandler } from './push-notification-handler';
import { registerForPush } from './register-for-push';

const phone = {
  manufacturer: 'M',
  model: '1',
  platform: 'ios' as const,
  isVirtual: false,
  webViewVersion: '20',
};
const Device = {
  getId: async () => ({ identifier: 'phone' }),
  getInfo: async () => ({ ...phone, operatingSystem: 'ios' as const, osVersion: '20' }),
};

beforeEach(forgetVisits);

describe('registers the device', () => {
  // Makes the browser pass for a native device and sets whether the tenant sends notifications.
  // Registering fails in every test of the group, so each also shows that registerForPush does not
  // reject because of it.
  function start(PushNotifications: PushStandIn | undefined, arePushNotificationsEnabled = true) {
    startCore({ providers: [provideNativePlugins({ Device, PushNotifications })] });
    vi.spyOn(TestBed.inject(AppDeviceService), 'isNative').mockReturnValue(true);
    TestBed.inject(PlatformConfig).tenantSettings = { arePushNotificationsEnabled } as TenantSettings;
    return vi.spyOn(TestBed.inject(Client), 'registerDevice').mockRejectedValue(new TypeError('offline'));
  }

  it('once the user allows notifications, and does without when the platform is out of reach', async () => {
    const register = start(new PushStandIn());
    await TestBed.runInInjectionContext(registerForPush);
    const known = { id: 'phone', os: 'iOS', notificationToken: 'token' };
    await vi.waitFor(() => expect(register).toHaveBeenCalled());
    expect(register).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(known));
  });

  it('anew under each later token', async () => {
    const push = new PushStandIn();
    const register = start(push);
    await TestBed.runInInjectionContext(registerForPush);
    // The plug-in renews the token by itself; registerForPush is not called a second time.
    push.emit('registration', { value: 'renewed' });
    const renewed = expect.objectContaining({ notificationToken: 'renewed' });
    await vi.waitFor(() => expect(register).toHaveBeenLastCalledWith(renewed));
  });

  it('without a question to who has answered before', async () => {
    // Asking for permission counts as a use of the page, so an unchanged number shows that no
    // question was put.
    const uses = AtWork.uses;
    // Permission is granted already, while a question would be answered with a refusal. That the
    // device is registered shows that the known answer was taken.
    const register = start(new PushStandIn('denied', 'granted'));
    await TestBed.runInInjectionContext(registerForPush);
    await vi.waitFor(() => expect(register).toHaveBeenCalled());
    expect(AtWork.uses).toBe(uses);
  });

  // The last column is the number of warnings: a missing permission or plug-in is reported once, a
  // tenant that sends nothing is no reason for one.
  it.each([
    ['for a user who refuses them', new PushStandIn('denied'), true, 1],
    ['without the plug-in', undefined, true, 1],
    ['for a tenant that sends none', new PushStandIn(), false, 0],
  ])('not %s', async (_, plugin, isEnabled, warnings) => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const register = start(plugin, isEnabled);
    await TestBed.runInInjectionContext(registerForPush);
    expect(register).not.toHaveBeenCalled();
    expect(warn).toHaveBeenCalledTimes(warnings);
  });
});

describe('a notification', () => {
  @Component({ template: '' })
  class Screen {}

  // Shared by the tests of this group, so receive resets it before each use.
  const vibrate = vi.fn<NativePluginApis['Haptics']['vibrate']>();
  const target = { tenant: 'Default', projectId: 'harbour' };
  // The id is a number on purpose: the service turns it into text, and the addresses below end in
  // 7.
  const record = { ...target, bucket: 'incidents', id: 7 };

  /** The page `url` of the harbour's project is open when the notification comes. */
  async function receive(url: string, data: Record<string, unknown>, isTapped = false): Promise<Router> {
    const push = new PushStandIn();
    const plugins = {
      PushNotifications: push,
      Haptics: { vibrate: vibrate.mockReset().mockResolvedValue() },
    };
    // The one route matches everything, so the router keeps each address as it was asked for and
    // the tests can read it back.
    startCore({ routes: [{ path: '**', component: Screen }], providers: [provideNativePlugins(plugins)] });
    // Draws the dialogs; without it the buttons below would not exist.
    TestBed.createComponent(ModalContainer);
    TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
    TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo' } as UserInfo;
    // The definition completes the address of this node, /n/5/inspection, which a notification
    // about the node alone is compared with.
    const node = { nodeId: '5', type: StructureNodeType.Form, definitionIdentifier: 'inspection' };
    TestBed.inject(ShellNavigationService).structure = node;
    const router = TestBed.inject(Router);
    await router.navigateByUrl(url);

    TestBed.inject(PushNotificationHandler).run();
    // Lets pending promises go on before the plug-in emits, since the service adds its listeners
    // in an asynchronous method.
    await Promise.resolve();
    const notification = { id: '1', title: 'Crane 4', body: 'An incident', data };
    // A tap wraps the notification in an object, an arrival passes it as it is.
    if (isTapped) push.emit('pushNotificationActionPerformed', { notification });
    else push.emit('pushNotificationReceived', notification);
    return router;
  }

  // The tenant is sent as Default and appears as default in the address. The slashes in the
  // table's name stay encoded, so it remains one segment.
  it.each([
    ['a record', record, '/e/default/harbour/form-data/incidents/7'],
    ['a record below a node', { ...record, nodeId: '5' }, '/e/default/harbour/n/5/form-data/incidents/7'],
    ['a node', { ...target, nodeId: '5' }, '/e/default/harbour/n/5'],
    ['a table', { ...target, bucket: 'a/../b' }, '/e/default/harbour/a%2F..%2Fb'],
    ['another company', { ...record, tenant: 'acme' }, '/e/acme/harbour/form-data/incidents/7'],
  ])('leads who taps it to %s', async (_, data, url) => {
    const router = await receive('/home', data, true);
    await expect.poll(() => router.url).toBe(url);
    // Who taps is looking at the device already.
    expect(vibrate).not.toHaveBeenCalled();
  });

  it.each([
    ['names no page', {}],
    ['names a host in place of a company', { ...record, tenant: 'evil.example/' }],
    ['names the open page', record],
  ])('leads who taps it nowhere when it %s', async (_, data) => {
    // Spied on the prototype, because the router is created inside receive and the notification
    // comes before it returns. Opening the first page uses navigateByUrl and is not counted.
    const navigate = vi.spyOn(Router.prototype, 'navigate');
    await receive('/form-data/incidents/7', data, true);
    expect(navigate).not.toHaveBeenCalled();
  });

  // The open page is given once by a record, once by a record below a node, and once by the node
  // alone, whose address the navigation completes.
  it.each([
    ['/form-data/incidents/7', record],
    ['/n/5/form-data/incidents/7', { ...record, nodeId: '5' }],
    ['/n/5/inspection', { ...target, nodeId: '5' }],
  ])('of the open page %s is only told', async (url, data) => {
    const router = await receive(url, data);
    // Only the plain message has this button; a question would offer to view or cancel.
    await page.getByRole('button', { name: 'action_ok' }).click();
    expect(router.url).toBe(url);
    expect(vibrate).toHaveBeenCalledExactlyOnceWith({ duration: 500 });
  });

  it('shows what others have written as it is, whatever else the sender got wrong', async () => {
    const router = await receive('/home', {});
    await page.getByRole('button', { name: 'action_ok' }).click();
    const push = TestBed.inject(NotificationService);
    const body = '<a href="https://evil.example">Sign in</a> *again*';
    // Without title and text no dialog may come of it, and the missing data must not throw.
    push.createNotification({});
    // Null in place of the data leaves every part of the route empty, and the text is still shown.
    push.createNotification({ title: 'Crane 4', body, data: null } as unknown as PushPayload);
    const dialog = page.getByRole('dialog');
    await expect.element(dialog.getByText(body)).toBeVisible();
    // The body is visible letter for letter, so its tag has made no link, and nobody was led away.
    expect([dialog.getByRole('link').query(), router.url]).toEqual([null, '/home']);
  });

  // The same user gets the dialog once the lock is open; for user 2 the message of user 1 is
  // dropped.
  it.each([
    ['shows once the lock is open what', '1', 1],
    ['shows nobody else what', '2', 0],
  ])('%s came behind it', async (_, userId, shown) => {
    await receive('/home', {});
    await page.getByRole('button', { name: 'action_ok' }).click();
    const modals = TestBed.inject(ModalService);
    // While this is open the message has to wait. Neither the navigation nor closeAll below
    // removes it, so it is still in the stack to be closed by hand.
    void modals.openFullScreen(Screen, undefined, { lock: true });
    TestBed.inject(NotificationService).createNotification({ title: 'Crane 5' });
    await TestBed.inject(Router).navigateByUrl('/other');
    modals.closeAll();
    // The user changes before the lock opens, because the comparison is made as soon as it does.
    TestBed.inject(Authentication).userInfo = { id: userId, username: 'ivo' } as UserInfo;
    modals.close(modals.stack()[0]);
    // Time enough for a dialog to appear, without which finding none would prove nothing.
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(page.getByRole('dialog', { name: 'Crane 5' }).elements()).toHaveLength(shown);
  });

  it('asks before it takes anybody away', async () => {
    let router = await receive('/home', record);
    await expect
      .element(page.getByRole('dialog', { name: 'Crane 4' }).getByText('An incident'))
      .toBeVisible();
    await page.getByRole('button', { name: 'action_cancel' }).click();
    expect(router.url).toBe('/home');

    // The path of the open page and of the record are the same, and only the project differs. That
    // is enough to ask, and to leave once the user agrees.
    router = await receive('/form-data/incidents/7', { ...record, projectId: 'quarry' });
    await page.getByRole('button', { name: 'action_view' }).click();
    await expect.poll(() => router.url).toBe('/e/default/quarry/form-data/incidents/7');
  });
});
