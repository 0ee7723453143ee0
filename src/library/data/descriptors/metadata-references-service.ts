/*
 * Holds fixed tables of the metadata that collection items, form records, users and companies
 * carry, and turns them into references with translated labels. The tables keep only label keys; a
 * getter translates them on each read and gives a record keyed by identifier. A change of language
 * therefore reaches the next read, but not a record that was read before.
 */
import { Service } from '@angular/core';
import { FieldType } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { CollectionItemMetadataField } from '@library/foundation/records/collection-item-metadata-field';
import { CompanyInfoField } from '@library/foundation/records/company-info-field';
import { FormDataMetadataField } from '@library/foundation/records/form-data-metadata-field';
import { UserInfoField } from '@library/foundation/records/user-info-field';

/** A member that records carry without any definition declaring it. */
export interface MetadataReference {
  /**
   * Equals the key under which the reference stands in its record.
   */
  identifier: string;
  /**
   * Decides, through the rules that go by type, whether the property can be shown, sorted or
   * filtered, so changing it in a table changes what users are offered.
   */
  type: FieldType;
  label: string;
}

/**
 * More than one label key gives a label of several parts, joined in the order of the row. The
 * compiler also accepts a row without any key, whose label would then be empty.
 */
type Row = [identifier: string, type: FieldType, ...labelKeys: string[]];

/**
 * Within this module Number is the field type and hides the global Number, so a conversion such as
 * Number(value) can't be written here.
 */
const { Text, Number, DateTime, Email, Phone, Bool, Choice, MultiChoice, TextArray } = FieldType;

/**
 * An item's id is a number, while the ids in the other tables are text.
 */
const collectionItemRows: Row[] = [
  [CollectionItemMetadataField.Id, Number, CommonTK.CollectionItemFieldIdLabel],
  [CollectionItemMetadataField.LastModifiedAt, DateTime, CommonTK.CollectionItemFieldLastModifiedAtLabel],
  [CollectionItemMetadataField.LastPublishedAt, DateTime, CommonTK.CollectionItemFieldLastPublishedAtLabel],
  [
    CollectionItemMetadataField.DefinitionIdentifier,
    Text,
    CommonTK.CollectionItemFieldDefinitionIdentifierLabel,
  ],
  [CollectionItemMetadataField.PublishedVersion, Text, CommonTK.CollectionItemFieldPublishedVersionLabel],
  [CollectionItemMetadataField.Rev, Text, CommonTK.CollectionItemFieldRevLabel],
  [CollectionItemMetadataField.State, Text, CommonTK.CollectionItemFieldStateLabel],
  [CollectionItemMetadataField.Title, Text, CommonTK.CollectionItemFieldTitleLabel],
];

/**
 * Some of these rows, such as Rev, Seq and Origin, are also in EXCLUDED_BUCKET_METADATA. They are
 * still described, but for a bucket the rules by type don't make them columns, sort keys or
 * filters. CreatedBy and LastModifiedBy are plain text here and get their list of users only in
 * amendMetadataProperty.
 */
const formDefinitionRows: Row[] = [
  [FormDataMetadataField.Id, Text, CommonTK.FormMetadataFieldIdLabel],
  [FormDataMetadataField.SeqId, Text, CommonTK.FormMetadataFieldSeqIdLabel],
  [FormDataMetadataField.DefinitionIdentifier, Text, CommonTK.FormMetadataFieldDefinitionIdentifierLabel],
  [FormDataMetadataField.DefinitionVersion, Number, CommonTK.FormMetadataFieldDefinitionVersionLabel],
  [FormDataMetadataField.CreatedAt, DateTime, CommonTK.FormMetadataFieldCreatedAtLabel],
  [FormDataMetadataField.CreatedBy, Text, CommonTK.FormMetadataFieldCreatedByLabel],
  [FormDataMetadataField.OpenedAt, DateTime, CommonTK.FormMetadataFieldOpenedAtLabel],
  [FormDataMetadataField.StoredAt, DateTime, CommonTK.FormMetadataFieldStoredAtLabel],
  [FormDataMetadataField.CompletedAt, DateTime, CommonTK.FormMetadataFieldCompletedAtLabel],
  [FormDataMetadataField.LastModifiedAt, DateTime, CommonTK.FormMetadataFieldLastModifiedAtLabel],
  [FormDataMetadataField.LastModifiedBy, Text, CommonTK.FormMetadataFieldLastModifiedByLabel],
  [FormDataMetadataField.Origin, Text, CommonTK.FormMetadataFieldOriginLabel],
  [FormDataMetadataField.State, Text, CommonTK.FormMetadataFieldStateLabel],
  [FormDataMetadataField.Action, Text, CommonTK.FormMetadataFieldActionLabel],
  [FormDataMetadataField.Result, Text, CommonTK.FormMetadataFieldResultLabel],
  [FormDataMetadataField.Bucket, Text, CommonTK.FormMetadataFieldBucketLabel],
  [FormDataMetadataField.Seq, Number, CommonTK.FormMetadataFieldSeqLabel],
  [FormDataMetadataField.History, Number, CommonTK.FormMetadataFieldHistoryLabel],
  [FormDataMetadataField.Rev, Text, CommonTK.FormMetadataFieldRevLabel],
  [FormDataMetadataField.Parent, Text, CommonTK.FormMetadataFieldParentLabel],
  [FormDataMetadataField.ParentBucket, Text, CommonTK.FormMetadataFieldParentFormDataRepositoryLabel],
  [FormDataMetadataField.ParentId, Text, CommonTK.FormMetadataFieldParentIdLabel],
  [FormDataMetadataField.ParentSeqId, Text, CommonTK.FormMetadataFieldParentSeqIdLabel],
  [
    FormDataMetadataField.ParentDefinitionIdentifier,
    Text,
    CommonTK.FormMetadataFieldParentDefinitionIdentifierLabel,
  ],
];

/**
 * The manager's details reuse the label keys of the user's own details behind ManagerLabel, which
 * tells the two apart in a list. The identifier 'status' is compared as literal text in
 * amendMetadataProperty and getQueryOperatorsForField, and the latter also requires the type
 * Choice, so these places must change together.
 */
const userInfoRows: Row[] = [
  [UserInfoField.Id, Text, CommonTK.UserIdLabel],
  [UserInfoField.Username, Text, CommonTK.UsernameLabel],
  [UserInfoField.FirstName, Text, CommonTK.FirstNameLabel],
  [UserInfoField.LastName, Text, CommonTK.LastNameLabel],
  [UserInfoField.Email, Email, CommonTK.EmailLabel],
  [UserInfoField.Phone, Phone, CommonTK.PhoneLabel],
  [UserInfoField.IsMfaEnabled, Bool, CommonTK.MfaEnabledLabel],
  [UserInfoField.Claims, Text, CommonTK.ClaimsLabel],
  [UserInfoField.Company, Text, CommonTK.CompanyLabel],
  [UserInfoField.CompanyId, Text, CommonTK.UserCompanyIdLabel],
  [UserInfoField.CompanyName, Text, CommonTK.UserCompanyNameLabel],
  [UserInfoField.Roles, MultiChoice, CommonTK.RolesLabel],
  [UserInfoField.CreatedAt, DateTime, CommonTK.FormMetadataFieldCreatedAtLabel],
  [UserInfoField.LastModifiedAt, DateTime, CommonTK.FormMetadataFieldLastModifiedAtLabel],
  [UserInfoField.IsExternal, Bool, CommonTK.UserAuthenticationLabel],
  [UserInfoField.Units, TextArray, CommonTK.UserHierarchyUnits],
  [UserInfoField.UnitPaths, Text, CommonTK.UserHierarchyUnitPaths],
  [UserInfoField.Manager, Text, CommonTK.ManagerLabel],
  [UserInfoField.ManagerId, Text, CommonTK.ManagerLabel, CommonTK.UserIdLabel],
  [UserInfoField.ManagerUsername, Text, CommonTK.ManagerLabel, CommonTK.UsernameLabel],
  [UserInfoField.ManagerFirstName, Text, CommonTK.ManagerLabel, CommonTK.FirstNameLabel],
  [UserInfoField.ManagerLastName, Text, CommonTK.ManagerLabel, CommonTK.LastNameLabel],
  [UserInfoField.ManagerEmail, Email, CommonTK.ManagerLabel, CommonTK.EmailLabel],
  [UserInfoField.ManagerPhone, Phone, CommonTK.ManagerLabel, CommonTK.PhoneLabel],
  ['status', Choice, CommonTK.CompanyStatusLabel],
];

/**
 * The options for active, inactive and pending are not part of the status row;
 * amendMetadataProperty adds them for the identifier 'status'.
 */
const companyRows: Row[] = [
  [CompanyInfoField.Id, Text, CommonTK.CompanyIdLabel],
  [CompanyInfoField.Name, Text, CommonTK.CompanyNameLabel],
  [CompanyInfoField.Status, Choice, CommonTK.CompanyStatusLabel],
  [CompanyInfoField.Claims, Text, CommonTK.ClaimsLabel],
];

/** Labels are in the language of the moment in which a table is read. */
@Service()
export class MetadataReferencesService {
  private readonly text = injectText();

  /**
   * Like the other getters, builds a new record on each read, so a caller may change what it gets.
   * Code that looks up many identifiers should read it once and keep the result.
   */
  get collectionItemReferences() {
    return this.toReferences(collectionItemRows);
  }

  get formDefinitionReferences() {
    return this.toReferences(formDefinitionRows);
  }

  get userInfoReferences() {
    return this.toReferences(userInfoRows);
  }

  get companyReferences() {
    return this.toReferences(companyRows);
  }

  /**
   * An arrow function in a field keeps its `this`, so it can be handed over as a bare function, as
   * toReferences does with map.
   */
  translate = (key: string): string => this.text(key);

  /**
   * Two rows with the same identifier would leave one entry, that of the later row.
   */
  private toReferences(rows: readonly Row[]): Record<string, MetadataReference> {
    return Object.fromEntries(
      rows.map(([identifier, type, ...labelKeys]) => {
        // With the texts 'Manager' and 'Email', the two keys of the ManagerEmail row give 'Manager
        // Email'; a single key gives its text unchanged.
        const label = labelKeys.map(this.translate).join(' ');
        return [identifier, { identifier, type, label }];
      }),
    );
  }
}
