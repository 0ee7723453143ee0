/*
 * Turns the current node of the navigation into a screen with those of its tables that the user's
 * roles and permissions let through. The page gets them as an input, and pages opened from it find
 * them by position through TableModules. Nothing is awaited, so the calls of `inject` stay within
 * the caller's injection context; an `await` before them would break that.
 */
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { ErrorType, KnRequestError, PermissionAction, TableSourceType } from '@sdk';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import type { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { Config } from '@app/core/config/app-config';
import { Permissions } from '@app/core/permissions/permissions';
import { getTablePath } from '@app/core/permissions/resource-paths';
import { Authentication } from '@app/core/session/auth-service';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { TableModules } from '../tables/table-modules';
import { DashboardPage, DashboardTable } from './dashboard-page';

/** Several tables on one page, as the node of the navigation says. */
export async function openDashboard(_options: ContentOptions): Promise<ContentScreen> {
  const node = inject(ShellNavigationService).getNodeFromSnapshot(inject(Router).routerState.snapshot);
  if (!node) throw new KnRequestError('', ErrorType.NotFound);
  const auth = inject(Authentication);
  const permissions = inject(Permissions);
  const { projectId } = inject(Config).korvane;
  const mayRead = (table: string) => permissions.may(PermissionAction.Read, getTablePath(projectId, table));

  const published = node.bucketOptions ?? [];
  // The position counts all published entries, before any is dropped: if the second of three is
  // refused, the third is still 2. Links with a position thus mean the same table for everybody.
  const tables = published.flatMap(({ identifier, pageSize, roles }, position): DashboardTable[] => {
    const isOffered = identifier && RoleFunctions.isPublishedFor(auth.userInfo?.roles, roles);
    if (!isOffered || !mayRead(identifier)) return [];
    const info = { identifier, sourceType: TableSourceType.Bucket, canAdd: false };
    return [{ pageSize, position, info }];
  });
  const inputs = { title: node.name, node, tables };
  return {
    component: DashboardPage,
    inputs,
    providers: [
      {
        provide: TableModules,
        useValue: {
          identifiers: published.map(({ identifier }) => identifier ?? ''),
          // Searches by position, as the index in `tables` may be lower. A position that was
          // dropped or doesn't exist gives undefined. Adding is off on the dashboard and on here.
          getModule(position) {
            const { info } = tables.find((table) => table.position === position) ?? {};
            return info && { ...info, canAdd: true };
          },
        } satisfies TableModules,
      },
    ],
  };
}
