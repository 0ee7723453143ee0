/*
 * Picks four of the platform's data source types, as values and as a type.
 */
import { DataSourceType } from '@sdk';

/** What a data descriptor describes. */
export const DataDescriptorType = {
  Users: DataSourceType.Users,
  Bucket: DataSourceType.Bucket,
  Collection: DataSourceType.Collection,
  Company: DataSourceType.Company,
} as const;

/**
 * Derived from the object, so a new entry widens it too.
 */
export type DataDescriptorType = (typeof DataDescriptorType)[keyof typeof DataDescriptorType];
