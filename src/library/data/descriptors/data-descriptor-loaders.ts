/*
 * Fetches from the SDK what the descriptors are built from: schemas, forms, claims, roles and
 * collection definitions. Each interface has an injection token of the same name, whose factory
 * falls back to the implementation below, so an application or a test can provide its own loader.
 * The implementations hand on the request options and keep no results; sharing and caching are
 * left to the callers. Published content is optional, and its absence shows only when something is
 * loaded from it.
 */
import { InjectionToken, Service, inject } from '@angular/core';
import {
  BucketSchema,
  ClaimConfig,
  Definition,
  PublishedContent,
  Query,
  RequestOptions,
  Role,
  TenantClient,
} from '@sdk';

export interface BucketDataDescriptorAdapterLoader {
  loadSchema(bucket: string, options?: RequestOptions): Promise<BucketSchema | undefined>;
  loadForms(options?: RequestOptions): Promise<Definition[]>;
  loadUserClaims(options?: RequestOptions): Promise<ClaimConfig[]>;
}

export interface UserDataDescriptorAdapterLoader {
  loadUserClaims(options?: RequestOptions): Promise<ClaimConfig[]>;
  loadRoles(options?: RequestOptions): Promise<Role[]>;
}

export interface CollectionDataDescriptorAdapterLoader {
  loadCollectionDefinition(id: string, options?: RequestOptions): Promise<Definition | undefined>;
}

/**
 * Type and token can share a name because TypeScript keeps types and values apart. The factory
 * runs only where nobody has provided the token.
 */
export const BucketDataDescriptorAdapterLoader = new InjectionToken<BucketDataDescriptorAdapterLoader>(
  'BucketDataDescriptorAdapterLoader',
  { factory: () => inject(KnBucketDataDescriptorAdapterLoader) },
);

export const UserDataDescriptorAdapterLoader = new InjectionToken<UserDataDescriptorAdapterLoader>(
  'UserDataDescriptorAdapterLoader',
  { factory: () => inject(KnUserDataDescriptorAdapterLoader) },
);

export const CollectionDataDescriptorAdapterLoader =
  new InjectionToken<CollectionDataDescriptorAdapterLoader>('CollectionDataDescriptorAdapterLoader', {
    factory: () => inject(KnCollectionDataDescriptorAdapterLoader),
  });

const PAGE_SIZE = 50;

@Service()
export class KnUserDataDescriptorAdapterLoader implements UserDataDescriptorAdapterLoader {
  private readonly tenant = inject(TenantClient);

  loadUserClaims(options?: RequestOptions): Promise<ClaimConfig[]> {
    return this.tenant.getUserClaims(options);
  }

  loadRoles(options?: RequestOptions): Promise<Role[]> {
    return this.tenant.getRoles(options);
  }
}

@Service()
export class KnCollectionDataDescriptorAdapterLoader implements CollectionDataDescriptorAdapterLoader {
  /**
   * Optional, so that the loader can be created in an application without published content.
   */
  private readonly content = inject(PublishedContent, { optional: true });

  /**
   * As the method is async, missing content comes out as a rejected promise and is not thrown at
   * the call.
   */
  async loadCollectionDefinition(id: string, options?: RequestOptions): Promise<Definition> {
    return provided(
      this.content,
      'KnCollectionDataDescriptorAdapterLoader.loadCollectionDefinition',
    ).getCollectionDefinition(id, options);
  }
}

@Service()
export class KnBucketDataDescriptorAdapterLoader implements BucketDataDescriptorAdapterLoader {
  private readonly tenant = inject(TenantClient);
  private readonly content = inject(PublishedContent, { optional: true });

  async loadSchema(bucket: string, options?: RequestOptions): Promise<BucketSchema> {
    const content = provided(this.content, 'KnBucketDataDescriptorAdapterLoader.loadSchema');
    return content.getBucket(bucket, options);
  }

  /**
   * Gathers all pages, keyed by identifier. Forms can move between pages while they are loaded, so
   * one that comes again is dropped and the first one stays.
   */
  async loadForms(options?: RequestOptions): Promise<Definition[]> {
    const content = provided(this.content, 'KnBucketDataDescriptorAdapterLoader.loadForms');
    const forms = new Map<string, Definition>();
    // There is no limit on the number of pages; the loop ends only by the return below. Page 0
    // asks for 50 forms from 0 on, page 1 for 50 from 50 on.
    for (let page = 0; ; page++) {
      const found = await content.queryForms(new Query().limit(PAGE_SIZE, page * PAGE_SIZE), options);
      // Taken before the new forms go in, to see whether this page added any.
      const known = forms.size;
      for (const form of found) if (!forms.has(form.identifier)) forms.set(form.identifier, form);
      // Content that is held on the device answers every page with all forms.
      if (found.length < PAGE_SIZE || forms.size === known) return [...forms.values()];
    }
  }

  loadUserClaims(options?: RequestOptions): Promise<ClaimConfig[]> {
    return this.tenant.getUserClaims(options);
  }
}

/**
 * Narrows the optional content for the caller, or names the operation that can't do without it.
 */
function provided(content: PublishedContent | null, operation: string): PublishedContent {
  if (!content) throw new Error(`${operation}: PublishedContent not provided!`);
  return content;
}
