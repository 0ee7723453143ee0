/*
 * Describes the properties of users: the built-in ones first, then one for each claim that is
 * loaded. Candidates are narrowed to the request, those ruled out by permissions or features are
 * set aside with a reason, and the rest get their options or source. Claims are added after that,
 * missing properties are marked, and each result is finished as a descriptor. The same list of
 * skipped properties is handed from step to step, so the order of the steps matters. Claims and
 * roles are read through the descriptor cache.
 */
import { Service, inject } from '@angular/core';
import { ClaimConfig, DataSourceType, FieldType, Role, getRoleWithDisplay, RequestOptions } from '@sdk';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { CompanyInfoField } from '@library/foundation/records/company-info-field';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { UserInfoField } from '@library/foundation/records/user-info-field';
import { CompanySourceConfig } from '../sources/source-config';
import { buildSourceConfigMappings, displayMapping, idMapping } from '../sources/source-config-mappings';
import { buildDescriptor, sortByIdentifier } from './build-descriptor';
import { claimToProperty, loadClaimPropertyDescriptors } from './claim-properties';
import {
  DataDescriptor,
  DataProperty,
  DataPropertyDescriptor,
  SkippedProperty,
  isProperty,
  isSkipped,
} from './data-descriptor';
import { DataDescriptorAdapterCache } from './data-descriptor-adapter-cache';
import { UserDataDescriptorAdapterLoader } from './data-descriptor-loaders';
import { amendMetadataProperty } from './metadata-property';
import { MetadataReferencesService } from './metadata-references-service';
import { UserDataDescriptorPermissionController } from './permission-controller';
import { propertyOptions, toPropertyDescriptor } from './property-rules';
import { denyProperties, expandIdentifiers, markMissingProperties } from './property-selection';

const kind = DataDescriptorType.Users;

@Service()
export class UserDataDescriptorAdapter {
  private readonly references = inject(MetadataReferencesService);
  private readonly features = inject(FeatureFlagService);
  private readonly cache = inject(DataDescriptorAdapterCache);
  private readonly loader = inject(UserDataDescriptorAdapterLoader);
  private readonly permissions = inject(UserDataDescriptorPermissionController, { optional: true });

  async getDataDescriptor(
    identifiers?: readonly string[],
    options?: RequestOptions,
  ): Promise<DataDescriptor> {
    // An undefined set lets every property through; this same set later limits the claims and
    // tells which properties are missing.
    const requested = expandIdentifiers(kind, identifiers);
    const candidates = this.ownProperties().filter(
      ({ identifier }) => !requested || requested.has(identifier),
    );
    // Denying comes before amending, so a user who may not load roles causes no request for them:
    // the roles property is already skipped when amend runs.
    const findings = denyProperties(candidates, await this.reasonsAgainst());
    const skipped = findings.filter(isSkipped);
    const own = await Promise.all(
      findings.filter(isProperty).map((property) => this.amend(property, options)),
    );
    // Gets the skipped list itself, not a copy, so reasons added to it while claims load also
    // reach the marking and the descriptor below.
    const claims = await this.loadClaims(skipped, requested, options);
    // The two groups are sorted apart, which keeps claims behind the built-in properties whatever
    // their identifiers are.
    const properties = [...sortByIdentifier(own), ...sortByIdentifier(claims.map(claimToProperty))];
    const kept = markMissingProperties(properties, skipped, requested);
    return buildDescriptor(
      kind,
      kept.map((property) => this.finish(property)),
      skipped,
    );
  }

  loadUserClaims(options?: RequestOptions): Promise<ClaimConfig[]> {
    return this.cache.userClaims.get((signal) => this.loader.loadUserClaims({ signal }), undefined, options);
  }

  /**
   * Reads the whole list through the cache and picks from it, so asking for several claims in turn
   * needs no request of its own for each. An unknown type gives undefined.
   */
  async loadUserClaim(type: string, options?: RequestOptions): Promise<ClaimConfig | undefined> {
    return (await this.loadUserClaims(options)).find((claim) => claim.type === type);
  }

  async loadRoles(options?: RequestOptions): Promise<Role[]> {
    const roles = await this.cache.roles.get(
      (signal) => this.loader.loadRoles({ signal }),
      undefined,
      options,
    );
    // The display names are worked out on each call, after the cache, which is given the roles as
    // loaded.
    return roles.map(getRoleWithDisplay);
  }

  private ownProperties(): DataProperty[] {
    // The claims reference is left out because each claim becomes a property of its own in
    // loadClaims.
    const references = Object.values(this.references.userInfoReferences)
      .filter(({ identifier }) => identifier !== UserInfoField.Claims)
      .map((reference) => amendMetadataProperty(reference, kind, this.references.translate));
    // These two have no metadata reference, so their labels are fixed texts that don't pass
    // through the translation.
    return [
      ...references,
      { identifier: 'hasPassword', type: FieldType.Bool, label: 'Has password' },
      { identifier: 'isActive', type: FieldType.Bool, label: 'Active' },
    ];
  }

  /**
   * Collects why a property can't be offered, by identifier. A missing permission controller adds
   * no reason, but the company feature is checked in either case and rules out all three company
   * properties when it is off.
   */
  private async reasonsAgainst(): Promise<Map<string, string>> {
    const reasons = new Map<string, string>();
    if (this.permissions?.canLoadRoles() === false) {
      reasons.set(UserInfoField.Roles, 'No permission for /roles');
    }
    if (this.permissions?.canLoadHierarchy() === false) {
      reasons.set(UserInfoField.Units, 'No permission for /hierarchy');
    }
    if (!(await this.features.isEnabled('companies'))) {
      for (const identifier of [UserInfoField.Company, UserInfoField.CompanyId, UserInfoField.CompanyName]) {
        reasons.set(identifier, 'Company feature not enabled');
      }
    }
    return reasons;
  }

  private async amend(property: DataProperty, options?: RequestOptions): Promise<DataProperty> {
    switch (property.identifier) {
      case UserInfoField.Roles: {
        const roles = await this.loadRoles(options);
        // The role's name is what identifies the choice, and it also serves as the text when
        // display is undefined: a role "editor" without one becomes the identifier "editor" with
        // the name "editor".
        const choices = roles.map(({ name, display = name }) => ({ identifier: name, name: display }));
        return { ...property, options: choices };
      }
      case UserInfoField.Company:
        // With this source the company property has mappings for its id and its name, which point
        // at the members of the company record.
        return { ...property, sourceConfig: this.companySource() };
      default:
        return property;
    }
  }

  private companySource(): CompanySourceConfig {
    // The standard id mapping is copied with the label of the company's own id reference.
    const id = { ...idMapping(), label: this.references.companyReferences[CompanyInfoField.Id].label };
    return {
      type: DataSourceType.Company,
      ...buildSourceConfigMappings([id, displayMapping(CompanyInfoField.Name)]),
    };
  }

  private loadClaims(
    skipped: SkippedProperty[],
    requested?: ReadonlySet<string>,
    options?: RequestOptions,
  ): Promise<ClaimConfig[]> {
    // Nothing is requested here. The permission is passed along as a value and the two ways of
    // loading as functions, so loadClaimPropertyDescriptors decides which of them to call; both
    // read the same cached list.
    const source = {
      mayLoad: this.permissions?.canLoadUserClaims() !== false,
      loadAll: () => this.loadUserClaims(options),
      loadOne: (type: string) => this.loadUserClaim(type, options),
    };
    return loadClaimPropertyDescriptors(kind, source, skipped, requested);
  }

  private finish(property: DataProperty): DataPropertyDescriptor {
    const { identifier, type, options, sourceConfig } = property;
    // The flags are spread after the property and so override its own. The options come last for
    // the same reason: they replace whatever toPropertyDescriptor gives.
    return {
      ...toPropertyDescriptor({ ...property, ...this.flagsOf(identifier) }, kind),
      options: propertyOptions(type, this.references.translate, options, sourceConfig),
    };
  }

  /**
   * Company and manager can be used as input filters unless the controller denies loading the
   * records behind them; without a controller they can. Properties not named here keep their own
   * flags.
   */
  private flagsOf(identifier: string): Partial<DataProperty> {
    switch (identifier) {
      case UserInfoField.Company:
        return { asSort: false, asInputFilter: this.permissions?.canLoadCompanies() ?? true };
      case UserInfoField.Manager:
        return { asSort: false, asInputFilter: this.permissions?.canLoadUsers() ?? true };
      case UserInfoField.UnitPaths:
        return { asInputFilter: false, asStaticFilter: false };
      case UserInfoField.Units:
        return { asDisplay: false };
      default:
        return {};
    }
  }
}
