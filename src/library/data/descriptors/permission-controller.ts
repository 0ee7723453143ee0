/*
 * Declares the questions about loading permissions and one injection token each for buckets, users
 * and collections, so that each can be given its own answers.
 */
import { InjectionToken } from '@angular/core';

/** Says what the signed-in user may load; only false denies, and so nothing is denied without one. */
export interface DataDescriptorPermissionController {
  canLoadSchema(bucket: string): boolean;
  canLoadForms(): boolean;
  canLoadUserClaims(): boolean;
  canLoadRoles(): boolean;
  canLoadHierarchy(): boolean;
  canLoadCompanies(): boolean;
  canLoadUsers(): boolean;
  canLoadCollectionDefinition(id: string): boolean;
}

/**
 * None of the three tokens has a default factory, so an inject that isn't optional throws where no
 * controller is provided.
 */
export const BucketDataDescriptorPermissionController =
  new InjectionToken<DataDescriptorPermissionController>('BucketDataDescriptorPermissionController');

export const UserDataDescriptorPermissionController = new InjectionToken<DataDescriptorPermissionController>(
  'UserDataDescriptorPermissionController',
);

export const CollectionDataDescriptorPermissionController =
  new InjectionToken<DataDescriptorPermissionController>('CollectionDataDescriptorPermissionController');
