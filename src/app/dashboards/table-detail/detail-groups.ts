/*
 * Turns the fields that a table defines for its detail page into groups of terms and values. The
 * fields are walked in order: a heading opens a group, and any other field is described and added
 * to the latest one. Users and companies have their own display service, while records of buckets
 * are looked up and formatted here. Fields without a description and groups without items
 * disappear.
 */
import { Service, inject } from '@angular/core';
import {
  Company,
  DataSourceType,
  TableDetailField,
  TableSourceType,
  UserInfo,
  fieldTypeToDataType,
  isDictionary,
  isString,
} from '@sdk';
import { Config } from '@app/core/config/app-config';
import { toBucketDocumentLink } from '@app/core/display/to-bucket-document-link';
import { Permissions } from '@app/core/permissions/permissions';
import type { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import { DataDisplayService } from '@library/data/display/data-display-service';
import type { DataDisplayListItem, DataDisplayValue } from '@library/data/display/data-display-value';
import { DataDisplayEntityService } from '@library/display/data-display-entity-service';
import type { DataDisplayGroupData } from '@library/display/list/data-display-group';
import { DataLookupService } from '@library/expressions/data-lookup-service';
import type { TableItem } from '../tables/listed-records';
import type { TablePageConfig } from '../tables/table-page-config';

/** What the page of a record tells of it, below the headings that its table defines. */
@Service()
export class DetailGroups {
  private readonly display = inject(DataDisplayService);
  private readonly entities = inject(DataDisplayEntityService);
  private readonly lookup = inject(DataLookupService);
  private readonly permissions = inject(Permissions);
  private readonly config = inject(Config).korvane;

  create(
    page: TablePageConfig,
    fields: readonly TableDetailField[],
    item: TableItem,
  ): DataDisplayGroupData[] {
    // The first group has no heading and takes the fields that come before one, so there is always
    // a last group to add to.
    const groups: DataDisplayGroupData[] = [{ items: [] }];
    for (const field of fields) {
      if (field.type === 'Heading') groups.push({ heading: field.value, items: [] });
      else groups.at(-1)!.items.push(...this.describe(page, field, item));
    }
    // Drops headings with nothing below them: from field A, heading H, heading K and field B
    // remain a group with A and the group K with B.
    return groups.filter(({ items }) => items.length);
  }

  private describe(page: TablePageConfig, field: TableDetailField, item: TableItem): DataDisplayListItem[] {
    const { sourceType } = page.table;
    // A field without an identifier is looked up as an empty name instead of failing.
    const property = page.propertyDescriptors.get(field.identifier ?? '');
    // The type of the source picks the describer. For a bucket, a property that the page does not
    // know yields nothing, and the field is skipped.
    const found =
      sourceType === TableSourceType.Users
        ? this.entities.displayUserPropertyAsDescriptionItem(item as UserInfo, property)
        : sourceType === TableSourceType.Company
          ? this.entities.displayCompanyPropertyAsDescriptionItem(item as Company, property)
          : property && this.describeAnswer(page, property, field, item);
    return found ? [found] : [];
  }

  private describeAnswer(
    page: TablePageConfig,
    property: DataPropertyDescriptor,
    { label, itemTemplate: template }: TableDetailField,
    item: TableItem,
  ): DataDisplayListItem {
    const { identifier, type, options } = property;
    const value = this.lookup.lookupData(item, identifier, 'DetailGroups');
    const info = { type: fieldTypeToDataType(type), template, options };
    const data = this.display.displayAsDataDisplayValue(value, info);
    // An empty label falls back to that of the property as well, not just a missing one.
    return { term: label || property.label, data: this.linkNumber(identifier, page, item, data) };
  }

  /** The number of another record leads there. */
  private linkNumber(
    identifier: string,
    { propertyDescriptors }: TablePageConfig,
    item: TableItem,
    shown: DataDisplayValue | undefined,
  ): DataDisplayValue | undefined {
    // Only a number reached through another property qualifies: 'site._seqId' does, while the
    // record's own '_seqId' has no dot before it and stays plain.
    if (!identifier.endsWith('._seqId') || shown === undefined) return shown;
    // Cuts at the last dot, so 'visit.site._seqId' gives 'visit.site', the property that holds the
    // other record and names its bucket.
    const parent = identifier.slice(0, identifier.lastIndexOf('.'));
    const source = propertyDescriptors.get(parent)?.sourceConfig;
    const record = this.lookup.lookupData(item, parent, 'DetailGroups');
    // Without a bucket as its source, or a record with a string as its id, there is no target to
    // link to, and the value is shown as it was.
    if (source?.type !== DataSourceType.Bucket || !isDictionary(record) || !isString(record['_id']))
      return shown;
    return toBucketDocumentLink(shown, this.permissions, this.config.projectId, source.id, record['_id']);
  }
}
