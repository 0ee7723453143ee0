/*
 * Lists the properties that a bucket's records have, in two parts: metadata of the form data and
 * the fields of the schema. A caller first loads the schema and then hands it to both parts, along
 * with the same set of requested identifiers, where no set means all. Schemas and forms are read
 * through the descriptor cache. Metadata that can't be offered without access to forms is returned
 * as skipped, with its reason.
 */
import { Service, inject } from '@angular/core';
import { BucketSchema, Field, FieldType, RequestOptions } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';
import { getSchemaMetadataFieldOptions } from './bucket-metadata-options';
import { DataProperty, Finding, isSkipped } from './data-descriptor';
import { DataDescriptorAdapterCache } from './data-descriptor-adapter-cache';
import { BucketDataDescriptorAdapterLoader } from './data-descriptor-loaders';
import { fieldToProperty } from './field-property';
import { amendMetadataProperty } from './metadata-property';
import { MetadataReferencesService } from './metadata-references-service';
import { BucketDataDescriptorPermissionController } from './permission-controller';
import { denyProperties } from './property-selection';
import { BUCKET_PROPERTY_FIELD_TYPES } from './property-types';

/**
 * Maps the identifier of a property to the reason for skipping it; these three are skipped when
 * forms may not be loaded.
 */
const formsDenials = new Map<string, string>([
  [FormDataMetadataField.DefinitionIdentifier, 'No permission for /forms'],
  [FormDataMetadataField.ParentDefinitionIdentifier, 'No permission for /forms'],
  [FormDataMetadataField.ParentBucket, 'No permission for /forms'],
]);

const noDenials = new Map<string, string>();

/** What the records of a bucket hold themselves, without the records that they refer to. */
@Service()
export class SchemaProperties {
  private readonly references = inject(MetadataReferencesService);
  private readonly cache = inject(DataDescriptorAdapterCache);
  private readonly loader = inject(BucketDataDescriptorAdapterLoader);
  private readonly permissions = inject(BucketDataDescriptorPermissionController, { optional: true });

  /**
   * Gives true when no permission controller is provided. loadSchema doesn't ask this itself, so
   * callers have to check first.
   */
  mayLoadSchema(bucket: string): boolean {
    return this.permissions?.canLoadSchema(bucket) !== false;
  }

  loadSchema(bucket: string, options?: RequestOptions): Promise<BucketSchema | undefined> {
    return this.cache.schemas.get((signal) => this.loader.loadSchema(bucket, { signal }), bucket, options);
  }

  async getMetadata(
    schema: BucketSchema,
    requested?: ReadonlySet<string>,
    options?: RequestOptions,
  ): Promise<Finding[]> {
    // The parent reference is left out even when it is requested by name.
    const references = Object.values(this.references.formDefinitionReferences)
      .filter(({ identifier }) => identifier !== FormDataMetadataField.Parent)
      .filter(({ identifier }) => !requested || requested.has(identifier))
      .map((reference) =>
        amendMetadataProperty(reference, DataDescriptorType.Bucket, this.references.translate),
      );
    const denials = this.permissions?.canLoadForms() === false ? formsDenials : noDenials;
    // Skipped findings pass through untouched, so no options are looked up for them, and the order
    // of the references is kept.
    return Promise.all(
      denyProperties(references, denials).map((finding) =>
        isSkipped(finding) ? finding : this.withOptions(finding, schema, options),
      ),
    );
  }

  getFields({ fields }: BucketSchema, requested?: ReadonlySet<string>): DataProperty[] {
    // A path is cut to its first step: "customer.name" keeps the field "customer", whose reference
    // can then be followed to the name.
    const roots = requested && new Set([...requested].map((identifier) => identifier.split('.')[0]));
    // Fields without an identifier can't be referred to and are dropped, as are those whose type
    // is not among the bucket property types.
    return fields
      .filter((field): field is Field & { identifier: string } => !!field.identifier)
      .filter(({ type }) => BUCKET_PROPERTY_FIELD_TYPES.includes(type))
      .filter(({ identifier }) => !roots || roots.has(identifier))
      .map(fieldToProperty);
  }

  private async withOptions(
    property: DataProperty,
    schema: BucketSchema,
    options?: RequestOptions,
  ): Promise<DataProperty> {
    // Handed over as a function so that forms are requested only if the options of this property
    // call for them.
    const loadForms = () =>
      this.cache.formsInfo.get((signal) => this.loader.loadForms({ signal }), undefined, options);
    const choices = await getSchemaMetadataFieldOptions(property.identifier, schema, loadForms);
    // An empty list of choices still turns the property into a choice; only a missing list leaves
    // its type alone.
    return choices ? { ...property, type: FieldType.Choice, options: choices } : property;
  }
}
