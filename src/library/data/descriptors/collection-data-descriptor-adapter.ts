/*
 * Describes the items of a collection: first the metadata that all collections share, then the
 * named fields of its definition. The permission is asked first, then the definition is taken from
 * the cache, which calls the loader where no usable load is known. Properties that are requested
 * but missing are noted as skipped, and the rest get their rules and options. A collection that
 * fails to load gives undefined, but a caller who aborts gets the abort.
 */
import { Service, inject } from '@angular/core';
import { Definition, Field, RequestOptions } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { buildDescriptor, emptyDescriptor, sortByIdentifier } from './build-descriptor';
import { DataDescriptor, DataProperty, DataPropertyDescriptor, SkippedProperty } from './data-descriptor';
import { DataDescriptorAdapterCache } from './data-descriptor-adapter-cache';
import { CollectionDataDescriptorAdapterLoader } from './data-descriptor-loaders';
import { fieldToProperty } from './field-property';
import { MetadataReferencesService } from './metadata-references-service';
import { CollectionDataDescriptorPermissionController } from './permission-controller';
import { propertyOptions, toPropertyDescriptor } from './property-rules';
import { expandIdentifiers, markMissingProperties } from './property-selection';

const kind = DataDescriptorType.Collection;

@Service()
export class CollectionDataDescriptorAdapter {
  private readonly references = inject(MetadataReferencesService);
  private readonly cache = inject(DataDescriptorAdapterCache);
  private readonly loader = inject(CollectionDataDescriptorAdapterLoader);
  /**
   * Optional: without a controller the check below compares undefined with false, and the
   * collection may be loaded.
   */
  private readonly permissions = inject(CollectionDataDescriptorPermissionController, { optional: true });

  /** Gives nothing for a collection that can't be loaded. */
  async getDataDescriptor(
    id: string,
    identifiers?: readonly string[],
    options?: RequestOptions,
  ): Promise<DataDescriptor | undefined> {
    if (this.permissions?.canLoadCollectionDefinition(id) === false) {
      return emptyDescriptor(kind, kind, `No permission for collections/${id}`);
    }
    const definition = await this.loadCollection(id, options);
    if (!definition) {
      console.warn(`CollectionDataDescriptorAdapter - collection ${id} not found`);
      return undefined;
    }
    // Filled by `markMissingProperties` and passed on to the descriptor afterwards.
    const skipped: SkippedProperty[] = [];
    // Each group is sorted by itself, so the metadata stays in front of the fields.
    const properties = [
      ...sortByIdentifier<DataProperty>(Object.values(this.references.collectionItemReferences)),
      ...sortByIdentifier((definition.fields ?? []).filter(isNamed).map(toProperty)),
    ];
    const kept = markMissingProperties(properties, skipped, expandIdentifiers(kind, identifiers));
    return buildDescriptor(
      kind,
      kept.map((property) => this.finish(property)),
      skipped,
    );
  }

  async loadCollection(id: string, options?: RequestOptions): Promise<Definition | undefined> {
    try {
      // The loader gets the signal of the shared load and not that of this caller, because others
      // may wait for the same answer. The caller's own signal goes in with `options`.
      return await this.cache.collections.get(
        (signal) => this.loader.loadCollectionDefinition(id, { signal }),
        id,
        options,
      );
    } catch (error) {
      // An abort by this caller must go up as such; otherwise it would be logged and look like a
      // collection that doesn't exist.
      options?.signal?.throwIfAborted();
      console.error('loadCollection error', error);
      return undefined;
    }
  }

  /**
   * The options are set after the spread, so that they replace those which `toPropertyDescriptor`
   * gave.
   */
  private finish(property: DataProperty): DataPropertyDescriptor {
    const { type, options, sourceConfig } = property;
    return {
      ...toPropertyDescriptor(property, kind),
      options: propertyOptions(type, this.references.translate, options, sourceConfig),
    };
  }
}

/**
 * An empty identifier or label counts as missing too, so such a field is neither offered nor
 * reported here.
 */
const isNamed = (field: Field): field is Field & { identifier: string; label: string } =>
  !!field.identifier && !!field.label;

/** Filters on a collection offer every unit of the hierarchy. */
const toProperty = (field: Field & { identifier: string }): DataProperty => ({
  ...fieldToProperty(field),
  hierarchyConfig: undefined,
});
