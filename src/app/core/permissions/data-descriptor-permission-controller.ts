import { Service, inject } from '@angular/core';
import { PermissionAction } from '@sdk';
import type { DataDescriptorPermissionController } from '@library/data/descriptors/permission-controller';
import { PlatformConfig } from '../config/platform-config';
import { Authentication } from '../session/auth-service';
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
  private readonly auth = inject(Authentication);
  private readonly config = inject(PlatformConfig);

  canLoadUsers = () => this.may(List, getUsersPath());
  canLoadRoles = () => this.may(List, getRolesPath());
  canLoadCompanies = () => this.may(List, getCompaniesPath());
  canLoadHierarchy = () => this.may(List, getHierarchyUnitsPath()) && this.may(Read, getHierarchyUnitPath());
  canLoadUserClaims = () => this.may(List, getDefaultClaimsPath());
  canLoadForms = () => this.may(List, getFormsPath(this.config.projectId));
  canLoadSchema = (bucket: string) => this.may(Read, getBucketPath(this.config.projectId, bucket));
  canLoadCollectionDefinition = (id: string) => this.may(Read, getCollectionPath(this.config.projectId, id));

  private may(action: PermissionAction, path: string[]): boolean {
    return this.auth.getGrantedInfoWithoutCondition(path, action).granted;
  }
}
