/*
 * Describes the properties of companies, provided that the feature is switched on. The properties
 * come from fixed references and not from a schema, so nothing but the feature flag is awaited.
 * They are amended, sorted, compared with the request and then turned into descriptors.
 */
import { Service, inject } from '@angular/core';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { CompanyInfoField } from '@library/foundation/records/company-info-field';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { buildDescriptor, emptyDescriptor, sortByIdentifier } from './build-descriptor';
import { DataDescriptor, SkippedProperty } from './data-descriptor';
import { amendMetadataProperty } from './metadata-property';
import { MetadataReferencesService } from './metadata-references-service';
import { toPropertyDescriptor } from './property-rules';
import { expandIdentifiers, markMissingProperties } from './property-selection';

const kind = DataDescriptorType.Company;

@Service()
export class CompanyDataDescriptorAdapter {
  private readonly references = inject(MetadataReferencesService);
  private readonly features = inject(FeatureFlagService);

  async getDataDescriptor(identifiers?: readonly string[]): Promise<DataDescriptor> {
    // While the feature is off, the answer is an empty descriptor with the reason and not
    // undefined, so callers needn't handle a missing one.
    if (!(await this.features.isEnabled('companies'))) {
      return emptyDescriptor(kind, kind, 'Company feature not enabled');
    }
    const requested = expandIdentifiers(kind, identifiers);
    const skipped: SkippedProperty[] = [];
    // The claims of a company are left out; a request for them is treated like one for an unknown
    // property.
    const properties = Object.values(this.references.companyReferences)
      .filter(({ identifier }) => identifier !== CompanyInfoField.Claims)
      .map((reference) => amendMetadataProperty(reference, kind, this.references.translate));
    const kept = markMissingProperties(sortByIdentifier(properties), skipped, requested);
    return buildDescriptor(
      kind,
      kept.map((property) => toPropertyDescriptor(property, kind)),
      skipped,
    );
  }
}
