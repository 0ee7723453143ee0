/*
 * Turns the columns of a published table into TableColumn objects, in their published order. The
 * map of descriptors, looked up by a column's identifier, has a say in each: it can drop the
 * column, lend it a label, let it be sorted and tell how its value is read. The source type then
 * picks the service that makes text of a value. The value functions are built once for a column
 * and called later with an item, so whatever they close over has to hold for all rows.
 */
import { Service, inject } from '@angular/core';
import {
  Company,
  DataType,
  Table,
  TableColumnDefinition,
  TableSourceType,
  UserInfo,
  fieldTypeToDataType,
} from '@sdk';
import type { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import type { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayEntityService } from '@library/display/data-display-entity-service';
import { DataLookupService } from '@library/expressions/data-lookup-service';
import {
  hasCustomColumnDisplay,
  isPlainColumnDisplay,
  toColumnDisplayDescriptor,
} from '@library/filters-tables/table/column-display';
import type { TableColumn } from '@library/filters-tables/table/table-config';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { LIST_SEPARATOR } from '@library/foundation/separators';

const widestPhone = 768;

type Descriptors = ReadonlyMap<string, DataPropertyDescriptor>;

/** Makes columns of what a published table says of them and of the properties that they show. */
@Service()
export class TableColumnFactory {
  private readonly entities = inject(DataDisplayEntityService);
  private readonly display = inject(DataDisplayService);
  private readonly lookup = inject(DataLookupService);
  /**
   * Read once, when the service is created: a window that is resized later keeps the first answer.
   * A width of 768 still counts as mobile, 769 does not.
   */
  private readonly isMobile = inject(WindowWrapper).innerWidth <= widestPhone;

  create<Item>(
    { sourceType, columns }: Pick<Table, 'sourceType' | 'columns'>,
    descriptors: Descriptors,
  ): TableColumn<Item>[] {
    // A column without a descriptor stays, because undefined is not false. Only a property that
    // says asDisplay: false takes its column away.
    return columns
      .map((column) => ({ column, descriptor: descriptors.get(column.identifier) }))
      .filter(({ descriptor }) => descriptor?.asDisplay !== false)
      .map(({ column, descriptor }) => {
        const display = toColumnDisplayDescriptor(column);
        const isCustom = hasCustomColumnDisplay(display);
        return {
          name: column.identifier,
          label: column.heading || descriptor?.label || '',
          hidden: !!(this.isMobile ? column.hideOnMobile : column.hideOnDesktop),
          sortable: !!descriptor?.asSort && isPlainColumnDisplay(display),
          // A coloured label shows what the record holds, also where the form has the field no more.
          value: descriptor || !isCustom ? this.valueOf(sourceType, column, descriptor) : undefined,
          display: isCustom ? display : undefined,
        };
      });
  }

  /** Only a cell of its own fills a column that shows no property. */
  private valueOf(
    sourceType: TableSourceType,
    { identifier, defaultFormat: format, itemTemplate: template }: TableColumnDefinition,
    descriptor?: DataPropertyDescriptor,
  ): (item: unknown) => unknown {
    if (!descriptor) return () => undefined;
    // An empty format or template adds no key at all, rather than one that holds undefined.
    const overrides: DataDisplayInfo = {
      ...(format && { format }),
      ...(template && { template }),
      separator: LIST_SEPARATOR,
    };
    const options = { overrideDataDisplayInfo: overrides };
    switch (sourceType) {
      case TableSourceType.Users:
        return (item) => this.entities.displayUserPropertyAsString(item as UserInfo, descriptor, options);
      case TableSourceType.Company:
        return (item) => this.entities.displayCompanyPropertyAsString(item as Company, descriptor, options);
      case TableSourceType.Bucket: {
        const type: DataType | undefined = fieldTypeToDataType(descriptor.type);
        // The overrides are spread last, so they win over a key of the same name. A field type
        // without a data type leaves info undefined, and the value is then displayed without any
        // of them.
        const info = type && { type, options: descriptor.options, ...overrides };
        return (item) =>
          this.display.displayAsDataDisplayValue(
            this.lookup.lookupData(item, identifier, 'TableColumn'),
            info,
          );
      }
    }
  }
}
