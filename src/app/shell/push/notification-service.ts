import { Service, inject } from '@angular/core';
import { RouteInfo } from '@app/content/navigation/node-commands';
import { toTenantName } from '@app/core/config/tenant-name';
import { NativePluginApis, NativePlugins, PushPayload } from '@app/core/device/native-plugins';
import { SystemPrompts } from '@library/foundation/device/system-prompts';
import { Subject, firstValueFrom } from 'rxjs';

export type NotificationRouteInfo = Required<RouteInfo>;

export interface PushNotificationMessage {
  title: string;
  message: string;
  route: NotificationRouteInfo;
  /** The user has tapped it; otherwise it arrived while the application was open. */
  action: boolean;
}

/** What the platform sends to the device; a browser receives nothing. */
@Service()
export class NotificationService {
  readonly notifications = new Subject<PushNotificationMessage>();
  /** Under which notifications reach the device; the system renews it now and then. */
  readonly tokens = new Subject<string>();

  private readonly plugins = inject(NativePlugins);
  private readonly listening = this.listen();

  /** The first token, as soon as there is one; null when the user refuses. */
  async init(): Promise<string | null> {
    await this.listening;
    const token = await this.plugins.use('PushNotifications', async (push) => {
      if (!(await isPermitted(push))) return null;
      const token = firstValueFrom(this.tokens);
      await push.register();
      return token;
    });
    return token ?? null;
  }

  createNotification({ title, body, data }: PushPayload, action = false): void {
    this.notifications.next({ title: toText(title), message: toText(body), route: toRoute(data), action });
  }

  private async listen(): Promise<void> {
    await this.plugins.use('PushNotifications', (push) =>
      Promise.all([
        push.addListener('registration', ({ value }) => this.tokens.next(value)),
        push.addListener('registrationError', (error) => console.error('Push notification error', error)),
        push.addListener('pushNotificationReceived', (payload) => this.createNotification(payload)),
        push.addListener('pushNotificationActionPerformed', ({ notification }) =>
          this.createNotification(notification, true),
        ),
      ]),
    );
  }
}

/** Asks the user only who has not answered yet: a question counts as a use of the page, and news wait for an unused one. */
async function isPermitted(push: NativePluginApis['PushNotifications']): Promise<boolean> {
  const known = await push.checkPermissions();
  const { receive } = known.receive.startsWith('prompt')
    ? await SystemPrompts.during(() => push.requestPermissions())
    : known;
  return receive === 'granted';
}

/** Nothing that a sender gets wrong may stop the rest. */
const toText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

function toRoute(data: PushPayload['data']): NotificationRouteInfo {
  const read = (name: keyof RouteInfo) => toText(data?.[name]);
  return {
    tenant: toTenantName(read('tenant')) ?? '',
    projectId: read('projectId'),
    bucket: read('bucket'),
    id: read('id'),
    nodeId: read('nodeId'),
  };
}
