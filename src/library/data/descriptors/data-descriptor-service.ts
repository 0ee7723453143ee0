import { Service, inject } from '@angular/core';
import { RequestOptions } from '@sdk';
import { BucketDataDescriptorAdapter } from './bucket-data-descriptor-adapter';
import { CollectionDataDescriptorAdapter } from './collection-data-descriptor-adapter';
import { CompanyDataDescriptorAdapter } from './company-data-descriptor-adapter';
import { DataDescriptor } from './data-descriptor';
import { UserDataDescriptorAdapter } from './user-data-descriptor-adapter';

/**
 * Describes the records that tables, filters and details show. With identifiers only the properties
 * that they name are described. Each call gives a new descriptor, which its caller may change.
 */
@Service()
export class DataDescriptorService {
  private readonly buckets = inject(BucketDataDescriptorAdapter);
  private readonly collections = inject(CollectionDataDescriptorAdapter);
  private readonly users = inject(UserDataDescriptorAdapter);
  private readonly companies = inject(CompanyDataDescriptorAdapter);

  /** Gives nothing for a bucket that does not exist. */
  getBucketDataDescriptor(
    bucket: string,
    identifiers?: readonly string[],
    options?: RequestOptions,
  ): Promise<DataDescriptor | undefined> {
    return this.buckets.getDataDescriptor(bucket, identifiers, options);
  }

  /** Gives nothing for a collection that can't be loaded. */
  getCollectionDataDescriptor(
    id: string,
    identifiers?: readonly string[],
    options?: RequestOptions,
  ): Promise<DataDescriptor | undefined> {
    return this.collections.getDataDescriptor(id, identifiers, options);
  }

  getUserDataDescriptor(identifiers?: readonly string[], options?: RequestOptions): Promise<DataDescriptor> {
    return this.users.getDataDescriptor(identifiers, options);
  }

  getCompanyDataDescriptor(identifiers?: readonly string[]): Promise<DataDescriptor> {
    return this.companies.getDataDescriptor(identifiers);
  }
}
