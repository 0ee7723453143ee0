/*
 * Turns a bare metadata reference into a property that knows its possible values. A reference to a
 * user gets a source that lists users; failing that, a few identifiers get a fixed list of
 * translated options, and the rest pass through with type and label alone. The user check comes
 * first, so a property never gets both from here.
 */
import { CompanyStatus, DataSourceType, Option } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { USER_FULL_NAME_TEMPLATE } from '@library/foundation/records/user-full-name-template';
import { UserInfoField } from '@library/foundation/records/user-info-field';
import { buildSourceConfigMappings, displayMapping, idMapping } from '../sources/source-config-mappings';
import { DataProperty } from './data-descriptor';
import { MetadataReference } from './metadata-references-service';
import { userReferenceKey } from './property-rules';

/** Adds to a reference what its values can be. */
export function amendMetadataProperty(
  reference: MetadataReference,
  kind: DataDescriptorType,
  translate: (key: string) => string,
): DataProperty {
  // For users the key is the id, for a bucket's creator or last modifier it is the username. The
  // id mapping has to use the same key, since the chosen entry must equal what the record holds.
  const userKey = userReferenceKey(reference.identifier, kind);
  if (userKey) {
    const mappings = buildSourceConfigMappings([idMapping(userKey), displayMapping(USER_FULL_NAME_TEMPLATE)]);
    const sort = UserInfoField.Username;
    return { ...reference, sourceConfig: { type: DataSourceType.Users, sort, ...mappings } };
  }
  const optionKeys = optionKeysOf(reference.identifier, kind);
  if (!optionKeys) return { ...reference };
  const options = optionKeys.map(([identifier, key]): Option => ({ identifier, name: translate(key) }));
  return { ...reference, options };
}

function optionKeysOf(identifier: string, kind: DataDescriptorType): [string, string][] | undefined {
  const isUser = kind === DataDescriptorType.Users;
  if (isUser && identifier === UserInfoField.IsExternal) {
    return [
      ['false', CommonTK.InternalLabel],
      ['true', CommonTK.ExternalLabel],
    ];
  }
  // Users and companies have the same states, which have a gender in some languages.
  if ((isUser || kind === DataDescriptorType.Company) && identifier === 'status') {
    // Both kinds share the identifiers, so only the label keys depend on the kind. An active user
    // reads UserActiveLabel, an active company CompanyStatusLabelActive.
    return [
      [CompanyStatus.Active, isUser ? CommonTK.UserActiveLabel : CommonTK.CompanyStatusLabelActive],
      [CompanyStatus.Inactive, isUser ? CommonTK.UserInactiveLabel : CommonTK.CompanyStatusLabelInactive],
      [CompanyStatus.Pending, isUser ? CommonTK.UserPendingLabel : CommonTK.CompanyStatusLabelPending],
    ];
  }
  return undefined;
}
