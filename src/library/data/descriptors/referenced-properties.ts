/*
 * Takes one property and returns it together with the properties that can be reached through its
 * data source, each named by a dotted path that starts with that property. Members that come with
 * the property's own type end the walk at once; otherwise the source is asked for what the
 * mappings take from it, and each mapping copies one source property under the parent's name. Such
 * copies may be expanded in turn, so a depth counter travels along and ends chains that loop. A
 * denied source comes back as a finding with a reason, while most load errors reach the caller as
 * exceptions.
 */
import { Service, inject } from '@angular/core';
import { ClaimConfig, DataSourceType, FieldType, isString, judgeFailure, RequestOptions } from '@sdk';
import { isTemplateExpression } from '@library/foundation/expressions/expression-tests';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { SourceConfig, SourceConfigMapping } from '../sources/source-config';
import { CollectionDataDescriptorAdapter } from './collection-data-descriptor-adapter';
import { CompanyDataDescriptorAdapter } from './company-data-descriptor-adapter';
import { DataProperty, Finding, isProperty, isSkipped } from './data-descriptor';
import { DataDescriptorAdapterCache } from './data-descriptor-adapter-cache';
import { BucketDataDescriptorAdapterLoader } from './data-descriptor-loaders';
import { MetadataReferencesService } from './metadata-references-service';
import { BucketDataDescriptorPermissionController } from './permission-controller';
import { expandIdentifiers } from './property-selection';
import { SchemaProperties } from './schema-properties';
import { getClaimSubEntries, getSubEntries } from './sub-properties';
import { UserDataDescriptorAdapter } from './user-data-descriptor-adapter';

/** How many references are followed below that of a field. */
const MAX_DEPTH = 3;

/**
 * Undefined asks for everything, whereas an empty set asks for nothing, so the two must not be
 * swapped.
 */
type Identifiers = ReadonlySet<string> | undefined;

/** Follows the data sources of properties to the members of the records that they refer to. */
@Service()
export class ReferencedProperties {
  private readonly schemas = inject(SchemaProperties);
  private readonly users = inject(UserDataDescriptorAdapter);
  private readonly companies = inject(CompanyDataDescriptorAdapter);
  private readonly collections = inject(CollectionDataDescriptorAdapter);
  private readonly references = inject(MetadataReferencesService);
  private readonly cache = inject(DataDescriptorAdapterCache);
  private readonly loader = inject(BucketDataDescriptorAdapterLoader);
  /**
   * Without a controller the checks give undefined, and since they compare with false, nothing is
   * denied then.
   */
  private readonly permissions = inject(BucketDataDescriptorPermissionController, { optional: true });

  /** The property followed by its members; only a reason when its source can't be read. */
  async expand(
    property: DataProperty,
    requested: Identifiers,
    options?: RequestOptions,
    depth = 0,
  ): Promise<Finding[]> {
    // The type's own members win over a data source: a property that has them is not looked up any
    // further, even when the list is empty.
    const own = getSubEntries(property, this.references.translate);
    if (own) return [property, ...own];
    const { identifier, sourceConfig } = property;
    if (!sourceConfig || !('mappings' in sourceConfig) || sourceConfig.type === DataSourceType.External) {
      return [property];
    }
    // Names are compared whole, so a deep request must also hold the steps before it. With just
    // "a.b.c" requested, the mapping to "b" of property "a" is dropped, because "a.b" is not in
    // the set.
    const wanted = sourceConfig.mappings.filter(
      ({ to }) => !requested || requested.has(`${identifier}.${to}`),
    );
    // An expression names no property of the source, so there is nothing to load for it;
    // expandMapping makes its member from the mapping alone.
    const outputs = wanted.map(({ from }) => from).filter((from) => !isTemplateExpression(from));
    // A member of a reference is found by way of the reference.
    const needed = requested && expandIdentifiers(DataDescriptorType.Bucket, outputs);
    const source = await this.getSourceProperties(sourceConfig, needed, options);
    // A string is the reason for the failure. It takes the place of the property itself, which is
    // not returned in this case.
    if (isString(source)) return [{ identifier, name: source }];

    // A label from the source config goes before the one that the source gives. Skipped findings
    // are left out here and put back in the result below.
    const labelled = source.filter(isProperty).map((member) => ({
      ...member,
      label: sourceConfig.mappingsTo[member.identifier]?.label ?? member.label,
    }));
    const members = await Promise.all(
      wanted.map((mapping) => this.expandMapping(property, mapping, labelled, requested, options, depth)),
    );
    return [property, ...source.filter(isSkipped), ...members.flat()];
  }

  private async expandMapping(
    { identifier: parent, sourceConfig }: DataProperty,
    { to, from, type = FieldType.Text, label }: SourceConfigMapping,
    source: readonly DataProperty[],
    requested: Identifiers,
    options: RequestOptions | undefined,
    depth: number,
  ): Promise<Finding[]> {
    const identifier = `${parent}.${to}`;
    // The whole name is tried before it is split, so a source property that has a dot in its own
    // identifier is found directly.
    const direct = source.find((property) => property.identifier === from);
    if (!direct && isTemplateExpression(from)) return [{ identifier, type, label, isExpression: true }];

    // With from "customer.name", the nested search returns the reference "customer" as well as its
    // member; the lookup by the full name then picks the member, which is renamed to the parent's
    // path.
    const findings = direct ? [direct] : await this.findNested(from, source, options, depth);
    const skipped = findings.filter(isSkipped);
    const member = findings.filter(isProperty).find((property) => property.identifier === from);
    // A mapping without a match leaves out its member but keeps the reasons found on the way, so
    // that the caller can still report them.
    if (!member) {
      console.warn('MissingSubEntry', identifier);
      return skipped;
    }
    const copy = { ...member, identifier };
    // The members of a bucket at depths 0, 1 and 2 are expanded again, one deeper each time; at
    // depth 3 the copy is returned as it is, which ends a bucket that refers to itself.
    const isChain = sourceConfig?.type === DataSourceType.Bucket && depth < MAX_DEPTH;
    return [...skipped, ...(isChain ? await this.expand(copy, requested, options, depth + 1) : [copy])];
  }

  /** Finds "x.y", the output y of the reference x. */
  private async findNested(
    path: string,
    source: readonly DataProperty[],
    options: RequestOptions | undefined,
    depth: number,
  ): Promise<Finding[]> {
    // Exactly one step below the reference is accepted: "x.y" gives the rest ["y"], while "x" and
    // "x.y.z" give no findings.
    const [name, ...rest] = path.split('.');
    const reference = source.find(({ identifier }) => identifier === name);
    // An output may be taken from the same output of another record, and so on without an end.
    if (!reference?.sourceConfig || rest.length !== 1 || depth > MAX_DEPTH) return [];
    // The set holds this one path, which makes expand keep just the mapping to y and ask the
    // source for little more than that.
    return this.expand(reference, new Set([path]), options, depth + 1);
  }

  /** What the records of a source hold, or why they can't be read. */
  private async getSourceProperties(
    source: SourceConfig,
    needed: Identifiers,
    options?: RequestOptions,
  ): Promise<Finding[] | string> {
    // Permission is checked before anything is requested, and also before the empty set, so a
    // denial is reported even if nothing would be loaded.
    const denial = this.reasonAgainst(source);
    if (denial) return denial;
    if (needed?.size === 0) return [];
    switch (source.type) {
      case DataSourceType.Users:
        return (await this.users.getDataDescriptor(needed && [...needed], options)).propertyDescriptors;
      case DataSourceType.Company:
        return (await this.companies.getDataDescriptor(needed && [...needed])).propertyDescriptors;
      case DataSourceType.Collection:
        return this.getCollectionProperties(source.id, needed, options);
      case DataSourceType.UserClaims: {
        // An unknown claim gives no properties, not a reason, so its mappings end in the warning
        // of expandMapping.
        const claim = await this.loadUserClaimById(source.id, options);
        return claim ? getClaimSubEntries(claim) : [];
      }
      case DataSourceType.Bucket:
        return this.getBucketProperties(source.id, needed, options);
      case DataSourceType.External:
      case DataSourceType.Named:
        return [];
    }
  }

  private reasonAgainst(source: SourceConfig): string | undefined {
    if (source.type === DataSourceType.UserClaims && this.permissions?.canLoadUserClaims() === false) {
      return 'No permission for /default-claims';
    }
    if (source.type === DataSourceType.Bucket && this.permissions?.canLoadSchema(source.id) === false) {
      return `No permission for buckets/${source.id}`;
    }
    return undefined;
  }

  private async getCollectionProperties(
    id: string,
    needed: Identifiers,
    options?: RequestOptions,
  ): Promise<Finding[] | string> {
    // The fields of a collection have no members of their own.
    const fields = needed && [...needed].map((path) => path.split('.')[0]);
    // Requests for "a.b" and "a.c" both become "a" here, so the list may hold a field twice.
    const descriptor = await this.collections.getDataDescriptor(id, fields, options);
    if (!descriptor) return `error loading collection ${id}`;
    return [...descriptor.skippedProperties, ...descriptor.propertyDescriptors];
  }

  private async getBucketProperties(
    id: string,
    needed: Identifiers,
    options?: RequestOptions,
  ): Promise<Finding[] | string> {
    // Costs the table this column alone.
    const schema = await this.schemas.loadSchema(id, options).catch((error: unknown) => {
      // A refusal becomes the same reason as a schema that isn't there. Other failures are thrown
      // again and make the whole expansion fail.
      if (judgeFailure(error) === 'refused') return undefined;
      throw error;
    });
    if (!schema) return `error loading schema ${id}`;
    // Metadata stands before the fields, and expandMapping takes the first match, so metadata wins
    // if a field has the same identifier.
    return [
      ...(await this.schemas.getMetadata(schema, needed, options)),
      ...this.schemas.getFields(schema, needed),
    ];
  }

  private async loadUserClaimById(id: string, options?: RequestOptions): Promise<ClaimConfig | undefined> {
    // The request gets the signal that the cache hands in; the caller's options go to the cache
    // instead. The list is the one that UserDataDescriptorAdapter reads too, but there a claim is
    // looked up by type and here by id.
    const load = (signal: AbortSignal) => this.loader.loadUserClaims({ signal });
    const claims = await this.cache.userClaims.get(load, undefined, options);
    return claims.find((claim) => claim.id === id);
  }
}
