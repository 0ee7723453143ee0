/*
 * Turns the value of a form field into rows of term and data for a description list. The field is
 * first translated into display info, DataDisplayService makes the value from that, and the result
 * is wrapped in one row, or in several when it is a data seed with visible items. Callers inject
 * the token, whose factory supplies the class below unless another provider is registered.
 */
import { InjectionToken, Service, inject } from '@angular/core';
import { DataType, FieldOption, FieldType, fieldTypeToDataType } from '@sdk';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { SourceConfig } from '@library/data/sources/source-config';
import { isDataDisplayDataSeedValue } from './values/value-guards';

/** What a description needs of a field. */
export interface DescribedField {
  type: FieldType;
  label?: string;
  /**
   * Wins over label as the term of the row when it isn't empty.
   */
  shortLabel?: string;
  help?: string;
  format?: string;
  /**
   * Used as the number of decimals, and only for numbers.
   */
  precision?: number;
  /**
   * Only the entry 'map' matters here, and only for places and addresses.
   */
  visibleFields?: readonly string[];
  options?: readonly FieldOption[];
  itemTemplate?: string;
  sourceConfig?: SourceConfig;
}

/** Describes the value of a form field in rows; gives nothing for a field that holds no value. */
export interface FieldDescriptionService {
  transform(
    content: unknown,
    field: DescribedField,
    scope?: unknown,
    format?: string,
  ): DataDisplayListItem[] | undefined;
}

export const FieldDescriptionServiceProvider = new InjectionToken<FieldDescriptionService>(
  'FieldDescriptionServiceProvider',
  { factory: () => inject(KnFieldDescriptionService) },
);

const placeTypes: readonly unknown[] = [DataType.GeoLocation, DataType.Address];
/**
 * Shown as their options with the selected ones marked, and not as a bare text.
 */
const optionTypes: readonly unknown[] = [DataType.Boolean, DataType.Choice, DataType.MultiChoice];

@Service()
export class KnFieldDescriptionService implements FieldDescriptionService {
  private readonly display = inject(DataDisplayService);

  transform(
    content: unknown,
    field: DescribedField,
    _scope?: unknown,
    format?: string,
  ): DataDisplayListItem[] | undefined {
    const info = toInfo(field, format);
    // Field types without a data type, such as Section, hold no value and get no rows.
    if (!info) return undefined;
    const value = this.display.displayAsDataDisplayValue(content, info);
    const row = { term: field.shortLabel || field.label, help: field.help };
    // Anything but a data seed fits in one row, even when there is no value to show.
    if (!isDataDisplayDataSeedValue(value)) return [{ ...row, data: value }];
    return [
      // No options at all show that nothing is selected.
      { ...row, data: value.display ?? { selected: [], options: [] } },
      ...value.visibleItems.map(({ item }) => ({ ...item, termTemplate: 'tertiary' })),
    ];
  }
}

function toInfo(field: DescribedField, format?: string): DataDisplayInfo | undefined {
  const dataType = fieldTypeToDataType(field.type);
  if (!dataType) return undefined;
  const { options, itemTemplate: template, sourceConfig } = field;
  // A choice fed by a source stores an object with its own display text, so it must be read as a
  // data seed; with plain options it stays a Choice.
  const type = dataType === DataType.Choice && sourceConfig ? DataType.DataSeed : dataType;
  const isMap = placeTypes.includes(type) && field.visibleFields?.includes('map');
  // The caller's format comes first, then 'map', then the field's own format.
  return {
    type,
    format: format ?? (isMap ? 'map' : field.format),
    options,
    template,
    sourceConfig,
    decimals: type === DataType.Number ? field.precision : undefined,
    mapToDataDisplayOptions: optionTypes.includes(type),
  };
}
