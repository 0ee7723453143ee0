/*
 * Turns each push message into a vibration, a dialog and, where wanted, a navigation. Once run has
 * subscribed, every message goes its own way through pushNotificationModal: it waits until a
 * dialog can be read, works out whether the message points away from the open page, and asks
 * before leaving. A tapped message skips the waiting and the asking. The way leads through the
 * external link route, whose address names tenant and project, so it can also reach another
 * project.
 */
import { DestroyRef, Injector, Service, effect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { Config } from '@app/core/config/app-config';
import { toTenantName } from '@app/core/config/tenant-name';
import { VibrateService } from '@app/core/device/vibrate-service';
import { InitStep } from '@app/core/init-step';
import { externalLinkSegment, formDataSegment, nodeSegment } from '@app/core/route-segments';
import { Authentication } from '@app/core/session/auth-service';
import { asWritten } from '@library/foundation/dictionaries/as-written';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { Subscription } from 'rxjs';
import { NotificationRouteInfo, NotificationService, PushNotificationMessage } from './notification-service';

/** Shows what the platform has to say, and leads to what it speaks of. */
@Service()
export class PushNotificationHandler implements InitStep {
  private readonly auth = inject(Authentication);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly modals = inject(ModalService);
  private readonly navigation = inject(ShellNavigationService);
  private readonly notifications = inject(NotificationService).notifications;
  private readonly platform = inject(Config).korvane;
  private readonly router = inject(Router);
  private readonly text = injectText();
  private readonly vibrate = inject(VibrateService);
  private subscription?: Subscription;

  /**
   * A second run replaces the former subscription, or each message would be shown twice. The
   * DestroyRef is handed over because this runs outside an injection context.
   */
  run(): void {
    this.subscription?.unsubscribe();
    this.subscription = this.notifications
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((message) => void this.pushNotificationModal(message));
  }

  async pushNotificationModal({
    title,
    message: text,
    route,
    action,
  }: PushNotificationMessage): Promise<void> {
    // For the application alone.
    if (!action && !title && !text) return;
    if (!action) {
      this.vibrate.vibrate(500);
      if (!(await this.isReadable())) return;
    }
    // Worked out after the wait, because the open page may have changed meanwhile.
    const leadsElsewhere = !!this.navigation.routeInfoToCommands(route) && !this.isOpen(route);
    // Who has tapped it has read it.
    if (!action) {
      const message = withLines(text);
      if (!leadsElsewhere) return this.modals.openAlert({ title, message });
      // A dialog closed without an answer gives undefined and counts as a no.
      if (!(await this.isWanted(title, message))) return;
    }
    if (leadsElsewhere) {
      // Each value is a segment of its own, so the router encodes a slash within it: a/../b
      // becomes a%2F..%2Fb and cannot change the path.
      await this.router.navigate([
        '/',
        externalLinkSegment,
        route.tenant,
        route.projectId,
        ...toSegments(route),
      ]);
    }
  }

  /** Behind the lock nobody reads it, and the next screen would close it. False for who signs out there. */
  private async isReadable(): Promise<boolean> {
    // Remembered before the wait and compared after it: what came for user 1 is dropped if user 2
    // opens the lock.
    const user = this.auth.userInfo?.id;
    await new Promise<void>((resolve) => {
      // Runs again whenever the lock or the current navigation changes, and ends itself the first
      // time neither is in the way. It needs the injector because it is created outside an
      // injection context.
      const watch = effect(
        () => {
          if (this.modals.isLocked() || this.router.currentNavigation()) return;
          watch.destroy();
          resolve();
        },
        { injector: this.injector },
      );
    });
    return user === this.auth.userInfo?.id;
  }

  private isWanted(title: string, message: string): Promise<boolean | undefined> {
    return this.modals.openConfirm({
      title,
      message,
      confirmLabel: this.text(SharedTermsTK.ActionView),
      cancelLabel: this.text(SharedTermsTK.ActionCancel),
    });
  }

  /**
   * The address inside the application names neither tenant nor project, so both are compared
   * separately. Record 7 of another project is not open, even if the path is the same.
   */
  private isOpen(route: NotificationRouteInfo): boolean {
    const { tenant, projectId, nodeId, id } = route;
    // Without a record, the navigation completes the address of a node.
    const node = id ? null : this.navigation.getNode(nodeId);
    const commands = this.navigation.nodeToCommands(node) ?? ['/', ...toSegments(route)];
    const open = this.navigation.getCommandsFromSnapshot(this.router.routerState.snapshot);
    return (
      commands.join('/') === open.join('/') &&
      tenant === toTenantName(this.platform.tenant) &&
      projectId === this.platform.projectId
    );
  }
}

/**
 * The breaks are added after asWritten, so they are not taken for the sender's text. A carriage
 * return with its line feed counts as one break, not two.
 */
const withLines = (text: string) => `<p>${asWritten(text).replace(/\r\n?|\n/g, '<br>')}</p>`;

/**
 * Node 5 with record 7 of incidents gives n, 5, form-data, incidents, 7; without the record's id
 * it gives n, 5, incidents. An id without a bucket is left out.
 */
function toSegments({ nodeId, bucket, id }: NotificationRouteInfo): string[] {
  const node = nodeId ? [nodeSegment, nodeId] : [];
  if (!bucket) return node;
  return [...node, ...(id ? [formDataSegment, bucket, id] : [bucket])];
}
