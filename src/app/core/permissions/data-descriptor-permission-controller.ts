/*
 * Answers the library's questions about what it may load from the permissions of the signed-in
 * user. Each answer asks for List on a collection, Read on a single resource, or both. Where a
 * path lies within a project, its id is read from the configuration at the time of the call, so
 * nothing here has to be renewed when it changes.
 */
import { Service, inject } from '@angular/core';
import { PermissionAction } from '@sdk';
import type { DataDescriptorPermissionController } from '@library/data/descriptors/permission-controller';
import { PlatformConfig } from '../config/platform-config';
import { Permissions } from './permissions';
import {
  getBucketPath,
  getCollectionPath,
  getCompaniesPath,
  getDefaultClaimsPath,
  getFormsPath,
  getHierarchyUnitPath,
  getHierarchyUnitsPath,
  getRolesPath,
  getUsersPath,
} from './resource-paths';

const { List, Read } = PermissionAction;

/** What the signed-in user may not read is left out of tables and filters, instead of failing there. */
@Service()
export class AppDataDescriptorPermissionController implements DataDescriptorPermissionController {
  private readonly permissions = inject(Permissions);
  private readonly config = inject(PlatformConfig);

  /**
   * Arrow functions keep their instance even when the library passes them on as plain functions.
   */
  canLoadUsers = () => this.permissions.may(List, getUsersPath());
  canLoadRoles = () => this.permissions.may(List, getRolesPath());
  canLoadCompanies = () => this.permissions.may(List, getCompaniesPath());
  /**
   * Needs both grants: whoever may list the units but not read one gets no hierarchy.
   */
  canLoadHierarchy = () =>
    this.permissions.may(List, getHierarchyUnitsPath()) && this.permissions.may(Read, getHierarchyUnitPath());
  canLoadUserClaims = () => this.permissions.may(List, getDefaultClaimsPath());
  canLoadForms = () => this.permissions.may(List, getFormsPath(this.config.projectId));
  canLoadSchema = (bucket: string) =>
    this.permissions.may(Read, getBucketPath(this.config.projectId, bucket));
  canLoadCollectionDefinition = (id: string) =>
    this.permissions.may(Read, getCollectionPath(this.config.projectId, id));
}
