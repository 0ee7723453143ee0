/*
 * Turns properties of users and companies into plain texts or into terms with display values. A
 * user is first copied and amended, a company is taken as it is; from there both take the same
 * private path. That path merges the display info, reads the value by the descriptor's identifier,
 * adjusts the info to how the value is stored and hands both to the display service. A missing
 * entity, descriptor or value ends the path early with undefined or an empty list.
 */
import { Service, inject } from '@angular/core';
import {
  Claim,
  Company,
  DataType,
  SortDirections,
  UserInfo,
  UserStatus,
  amendUserAddStatusRemoveIsActiveKORVANE7598,
  isArrayOfType,
  isClaim,
  isDictionary,
  isNotNull,
  mapClaimsToClaimsRecordKORVANE7599,
} from '@sdk';
import { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { DataLookupService } from '@library/expressions/data-lookup-service';
import { UserInfoField } from '@library/foundation/records/user-info-field';
import { LINE_SEPARATOR } from '@library/foundation/separators';
import { LozengeColour } from '@library/foundation/value-guards';
import { toDataDisplayInfo } from './to-data-display-info';

type Entity = Record<string, unknown>;
type Descriptors = ReadonlyMap<string, DataPropertyDescriptor>;

export interface PropertyDisplayOptions {
  overrideDataDisplayInfo?: DataDisplayInfo;
}

export interface EntityDisplayOptions {
  /** The properties to show, in this order; all without it. */
  identifiersWhitelist?: readonly string[];
  /** By property. */
  overrideDataDisplayInfo?: Partial<Record<string, DataDisplayInfo>>;
}

/**
 * The dot belongs to the prefix, so the plain identifier of all claims doesn't match and is looked
 * up like any other property.
 */
const CLAIMS_PREFIX = `${UserInfoField.Claims}.`;

/**
 * Keyed by text, so a company status finds its colour here too when its text equals that of a user
 * status.
 */
const statusColours: Partial<Record<string, LozengeColour>> = {
  [UserStatus.Active]: 'success',
  [UserStatus.Inactive]: 'default',
  [UserStatus.Pending]: 'warning',
};

/** Shows the properties of users and companies; what can't be shown gives nothing. */
@Service()
export class DataDisplayEntityService {
  private readonly lookup = inject(DataLookupService);
  private readonly display = inject(DataDisplayService);

  displayUserPropertyAsString(
    user: UserInfo | null | undefined,
    descriptor?: DataPropertyDescriptor,
    options?: PropertyDisplayOptions,
  ): string | undefined {
    // The one descriptor goes along as a map because the amendment takes a map of descriptors to
    // convert the claims.
    return this.displayAsString(this.mapToAmendedUser(user, mapOf(descriptor)), descriptor, options);
  }

  displayUserPropertyAsDescriptionItem(
    user: UserInfo | null | undefined,
    descriptor?: DataPropertyDescriptor,
    options?: PropertyDisplayOptions,
  ): DataDisplayListItem | undefined {
    const info = options?.overrideDataDisplayInfo;
    return this.displayAsItem(this.mapToAmendedUser(user, mapOf(descriptor)), descriptor, info);
  }

  displayUserAsDescriptionItems(
    user: UserInfo | null | undefined,
    descriptors?: Descriptors,
    options?: EntityDisplayOptions,
  ): DataDisplayListItem[] {
    return this.displayAsItems(this.mapToAmendedUser(user, descriptors), descriptors, options);
  }

  displayCompanyPropertyAsString(
    company: Company | null | undefined,
    descriptor?: DataPropertyDescriptor,
    options?: PropertyDisplayOptions,
  ): string | undefined {
    return this.displayAsString(company, descriptor, options);
  }

  displayCompanyPropertyAsDescriptionItem(
    company: Company | null | undefined,
    descriptor?: DataPropertyDescriptor,
    options?: PropertyDisplayOptions,
  ): DataDisplayListItem | undefined {
    return this.displayAsItem(company, descriptor, options?.overrideDataDisplayInfo);
  }

  displayCompanyAsDescriptionItems(
    company: Company | null | undefined,
    descriptors?: Descriptors,
    options?: EntityDisplayOptions,
  ): DataDisplayListItem[] {
    return this.displayAsItems(company, descriptors, options);
  }

  /** A copy of the user with typed claims and a status. */
  mapToAmendedUser(user: unknown, descriptors: Descriptors = new Map()): Entity | undefined {
    // Anything that isn't a record gives undefined, which the later steps take as nothing to show.
    if (!isDictionary(user)) return undefined;
    // The steps below write to their argument, so they need a deep copy to leave the caller's user
    // alone. A member that can't be cloned, such as a function, makes this throw.
    const copy = structuredClone(user);
    // Claims arrive as a list but are read by type later: [{ type: 'site-code', value: '7' }] has
    // to become a record with '7' under 'site-code'. Claims in another form stay as they are.
    if (isArrayOfType<Claim>(copy['claims'], isClaim)) {
      copy['claims'] = mapClaimsToClaimsRecordKORVANE7599(copy['claims'], Object.fromEntries(descriptors));
    }
    // Changes the copy in place. It must come before any read of the status, which the user may
    // not store.
    amendUserAddStatusRemoveIsActiveKORVANE7598(copy);
    return copy;
  }

  /**
   * Only the status and the flag for MFA have a colour. A status outside the map or a flag that
   * isn't a boolean gives undefined, and the value is shown without one.
   */
  getDisplayColour(identifier: string, value: unknown): LozengeColour | undefined {
    if (identifier === 'status') return statusColours[String(value)];
    if (identifier !== UserInfoField.IsMfaEnabled || typeof value !== 'boolean') return undefined;
    return value ? 'success' : 'warning';
  }

  private displayAsString(
    entity: unknown,
    descriptor: DataPropertyDescriptor | undefined,
    options: PropertyDisplayOptions = {},
  ): string | undefined {
    const property = this.readProperty(entity, descriptor, options.overrideDataDisplayInfo);
    if (!property) return undefined;
    const { value, info } = property;
    const isRoles = descriptor?.identifier === UserInfoField.Roles;
    // Stands after the info, so roles are put on separate lines even if the info names another
    // separator. Description items don't get this, as they hold values and not one joined text.
    return this.display.displayAsString(value, isRoles ? { ...info, separator: LINE_SEPARATOR } : info);
  }

  private displayAsItem(
    entity: unknown,
    descriptor: DataPropertyDescriptor | undefined,
    override: DataDisplayInfo | undefined,
  ): DataDisplayListItem | undefined {
    const property = this.readProperty(entity, descriptor, override);
    if (!property || !descriptor) return undefined;
    const { value, info } = property;
    const colour = this.getDisplayColour(descriptor.identifier, value);
    // The colour stands last, so the one found for the property is what counts, not one from the
    // merged info.
    const data = this.display.displayAsDataDisplayValue(value, { ...info, colour });
    return data === undefined ? undefined : { term: descriptor.label, data };
  }

  private displayAsItems(
    entity: unknown,
    descriptors: Descriptors | undefined,
    { identifiersWhitelist, overrideDataDisplayInfo = {} }: EntityDisplayOptions = {},
  ): DataDisplayListItem[] {
    // The check on the entity also covers a user that could not be amended, before its keys are
    // read.
    if (!descriptors || !isDictionary(entity)) return [];
    // Without a whitelist just the top-level keys of the entity are tried, so a nested identifier
    // such as 'company.name' or 'claims.site-code' appears only when it is listed. Keys without a
    // descriptor drop out in the filter, and an identifier listed twice is shown twice.
    return (identifiersWhitelist ?? Object.keys(entity))
      .map((identifier) =>
        this.displayAsItem(entity, descriptors.get(identifier), overrideDataDisplayInfo[identifier]),
      )
      .filter(isNotNull);
  }

  private readProperty(
    entity: unknown,
    descriptor: DataPropertyDescriptor | undefined,
    override: DataDisplayInfo | undefined,
  ): { value: unknown; info: DataDisplayInfo } | undefined {
    const info = toDataDisplayInfo(descriptor, override);
    if (!info || !descriptor || !isDictionary(entity)) return undefined;
    const value = this.valueAt(entity, descriptor.identifier);
    // Only a missing value ends here; false goes on and is shown, as 'No' for the MFA flag.
    return isNotNull(value) ? { value, info: withStoredType(descriptor.identifier, info) } : undefined;
  }

  private valueAt(entity: Entity, identifier: string): unknown {
    if (!identifier.startsWith(CLAIMS_PREFIX)) return this.lookup.lookupData(entity, identifier);
    // The type of a claim may hold anything, also what an expression would read as a minus.
    const type = identifier.slice(CLAIMS_PREFIX.length);
    const claims = entity[UserInfoField.Claims];
    // Only the record's own members count, so a claim type such as 'constructor' doesn't return
    // what every object inherits.
    return isDictionary(claims) && Object.hasOwn(claims, type) ? claims[type] : undefined;
  }
}

/**
 * Without a descriptor the map is empty, as `new Map(undefined)` is allowed.
 */
const mapOf = (descriptor?: DataPropertyDescriptor): Descriptors =>
  new Map(descriptor && [[descriptor.identifier, descriptor]]);

/** Some properties are described otherwise than they are stored. */
function withStoredType(identifier: string, info: DataDisplayInfo): DataDisplayInfo {
  // Runs after the override has been merged, so for these properties the type or sort order set
  // here replaces an overridden one as well.
  switch (identifier) {
    case UserInfoField.Manager:
    case UserInfoField.Company:
    case UserInfoField.CreatedAt:
    case UserInfoField.LastModifiedAt:
      // These are dropped to no type because the described one doesn't fit the value: a company
      // described as text is stored as an object, and is to show its name.
      return { ...info, type: undefined };
    case UserInfoField.UnitPaths:
      // The unit paths are lists of steps, each with an identifier and a label, which a described
      // type of text would miss.
      return { ...info, type: DataType.HierarchyPaths };
    case UserInfoField.Roles:
      return { ...info, sort: SortDirections.Descending };
    default:
      return info;
  }
}
