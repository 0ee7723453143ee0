/*
 * Plays incoming push notifications through the application's own handler. The component provides
 * one played phone as the native plugin, starts the handler, and its buttons then emit events on
 * that same phone.
 */
import { Component, inject } from '@angular/core';
import { PlatformConfig } from '@app/core/config/platform-config';
import { PushStandIn, provideNativePlugins } from '@app/core/device/testing/push-stand-in';
import { NotificationService } from '@app/shell/push/notification-service';
import { PushNotificationHandler } from '@app/shell/push/push-notification-handler';

/**
 * Shared by the provider and by receive; with two separate instances, the emitted events would
 * miss the handler.
 */
const phone = new PushStandIn();

/** What the native application shows; here the phone is played. */
@Component({
  selector: 'kv-notifications-exhibit',
  template: `
    <section>
      <h2>While the application is open</h2>
      <button type="button" class="kn-button secondary" (click)="receive()">A notification</button>
      <button type="button" class="kn-button secondary" (click)="receive('incidents')">
        A notification about a record
      </button>
    </section>
  `,
  styleUrl: './exhibit.css',
  providers: [
    provideNativePlugins({ PushNotifications: phone }),
    NotificationService,
    PushNotificationHandler,
  ],
})
export class NotificationsExhibit {
  /**
   * Sent along with each notification, so it names the tenant the application runs under, or
   * 'default' when none is configured.
   */
  private readonly tenant = inject(PlatformConfig).tenant ?? 'default';

  constructor() {
    // Started in the constructor, before a button can be pressed, so that the handler is running
    // when the first event comes.
    inject(PushNotificationHandler).run();
  }

  /**
   * Without a bucket the data still has its id, 7, but does not say which kind of record it
   * belongs to; the second button passes 'incidents'.
   */
  protected receive(bucket?: string): void {
    phone.emit('pushNotificationReceived', {
      title: 'Crane 4',
      body: 'The wind is too strong: **stop work** until noon.',
      data: { tenant: this.tenant, projectId: 'harbour', bucket, id: 7 },
    });
  }
}
