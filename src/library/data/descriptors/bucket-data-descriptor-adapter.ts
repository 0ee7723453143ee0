/*
 * Describes the properties that the records of a bucket offer and what may be done with each. The
 * permission is asked before the schema is loaded, and the requested identifiers then limit what
 * is worked out for metadata and fields. Both give findings that are either properties or skipped
 * entries with a reason. The properties are sorted, checked against the request and turned into
 * descriptors, while the skipped entries go along into the result.
 */
import { Service, inject } from '@angular/core';
import { BucketSchema, RequestOptions } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { DATA_SEED_ID } from '@library/foundation/records/data-seed-keys';
import { buildDescriptor, emptyDescriptor, sortByIdentifier } from './build-descriptor';
import {
  DataDescriptor,
  DataProperty,
  DataPropertyDescriptor,
  isProperty,
  isSkipped,
} from './data-descriptor';
import { toPropertyDescriptor } from './property-rules';
import { expandIdentifiers, markMissingProperties } from './property-selection';
import { ReferencedProperties } from './referenced-properties';
import { SchemaProperties } from './schema-properties';

const kind = DataDescriptorType.Bucket;

@Service()
export class BucketDataDescriptorAdapter {
  private readonly schemas = inject(SchemaProperties);
  private readonly references = inject(ReferencedProperties);

  /** Gives nothing for a bucket that does not exist. */
  async getDataDescriptor(
    bucket: string,
    identifiers?: readonly string[],
    options?: RequestOptions,
  ): Promise<DataDescriptor | undefined> {
    if (!this.schemas.mayLoadSchema(bucket)) {
      return emptyDescriptor(kind, 'schema', `No permission for buckets/${bucket}`);
    }
    const schema = await this.schemas.loadSchema(bucket, options);
    if (!schema) {
      console.warn(`BucketDataDescriptorAdapter - bucket ${bucket} not found`);
      return undefined;
    }
    const requested = expandIdentifiers(kind, identifiers);
    const metadata = await this.schemas.getMetadata(schema, requested, options);
    // A field can give several findings, since a reference also brings members of the record
    // behind it; hence the `flat` below.
    const expanded = await Promise.all(
      this.schemas
        .getFields(schema, requested)
        .map((field) => this.references.expand(field, requested, options)),
    );
    const fields = expanded.flat();
    const skipped = [...metadata, ...fields].filter(isSkipped);
    // Sorts the two groups apart, so that all metadata stands before the first field.
    const properties = [metadata, fields].flatMap((findings) =>
      sortByIdentifier(findings.filter(isProperty)),
    );
    // Requested identifiers that match nothing end up in `skipped`, so this has to come before the
    // descriptor is handed out.
    const kept = markMissingProperties(properties, skipped, requested);
    return buildDescriptor(kind, finish(kept), skipped, isSearchable(schema));
  }
}

function finish(properties: DataProperty[]): DataPropertyDescriptor[] {
  // For a reference `reporter` the set holds `reporter.` followed by DATA_SEED_ID.
  const references = new Set(
    properties
      .filter(({ sourceConfig }) => sourceConfig)
      .map(({ identifier }) => `${identifier}.${DATA_SEED_ID}`),
  );
  return properties.map((property) => {
    const descriptor = toPropertyDescriptor(property, kind);
    // The reference itself stands for its identifier.
    return references.has(property.identifier) ? { ...descriptor, asStaticFilter: false } : descriptor;
  });
}

const isSearchable = ({ fields, searchableMetaFields = [] }: BucketSchema) =>
  searchableMetaFields.length > 0 || fields.some((field) => field.isSearchable === true);
