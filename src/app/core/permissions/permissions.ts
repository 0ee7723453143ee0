import { Injector, Service, computed, inject } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { PermissionAction } from '@sdk';
import { Session } from '../session/session';
import { Conditions } from './conditions';
import { GrantedInfo, PermissionChecker, PermissionOptions } from './permission-checker';
import { UserPermissionInfo } from './user-permission-info';

/** What the signed-in user may do. */
@Service()
export class Permissions {
  private readonly session = inject(Session);
  private readonly storage = inject(StorageService);
  /** What tests conditions loads after the sign-in, which has none to test. */
  private readonly injector = inject(Injector);
  private readonly checker = computed(
    () => new PermissionChecker(this.session.permissions.value ?? [], () => this.injector.get(Conditions)),
  );

  get all(): readonly UserPermissionInfo[] {
    return this.checker().permissions;
  }

  /** Without a record, whether there may be one that the user may so treat. */
  may(action: PermissionAction, path: readonly string[], record?: object): boolean {
    return this.inspect(action, path, undefined, record).granted;
  }

  /** As `may`, with the fields that the answer is for. */
  inspect(action: PermissionAction, path: readonly string[], field?: string, record?: object): GrantedInfo {
    if (!record) return this.check(path, action, { skipCondition: true, field });
    const context = this.injector.get(ContextProvider).get();
    return this.check(path, action, { target: record, context, field });
  }

  check(path: readonly string[], action: PermissionAction, options: PermissionOptions): GrantedInfo {
    const info = this.checker().check(path, action, options);
    if (!info.granted && this.storage.load('PermissionRefusedLog') === true) {
      const field = options.field ? ` field: "${options.field}"` : '';
      console.warn(`[Permission refused] path: "${path.join('/')}" action: "${action}"${field}`);
    }
    return info;
  }
}
