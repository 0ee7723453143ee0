import { InjectionToken } from '@angular/core';
import { Address, DataSeed, GeoLocation } from '@sdk';
import { FunctionTable } from '@library/expressions/compile-expression';
import { ExpressionContext } from '@library/expressions/expression-context';
import { SourceConfig } from '../sources/source-config';
import { DataDisplayInfo } from './data-display-info';
import { DataDisplayDataSeedVisibleItem, DataDisplayValue } from './data-display-value';

/** Turns stored values into what the screens show; what can't be shown gives nothing. */
export interface DataDisplayService {
  /** The texts of the value, joined. */
  displayAsString(value: unknown, info?: DataDisplayInfo): string | undefined;
  displayValue(value: unknown, info?: DataDisplayInfo): string[] | undefined;
  displayAsDataDisplayValue(value: unknown, info?: DataDisplayInfo): DataDisplayValue | undefined;
  /** The address that an e-mail, phone or website value leads to. */
  displayAsHref(value: unknown, info?: DataDisplayInfo): string | undefined;
  /** What templates may call: the functions of expressions, and "format". */
  readonly extendedFunctions: FunctionTable;
  /** Fills the placeholders of a text: `{{ weight }} kg`. People read it, unless values are written otherwise. */
  displayTemplate(
    template: string,
    context: ExpressionContext,
    scope: unknown,
    source: string,
    write?: (value: unknown) => string,
  ): string;
  /** The function "format". */
  displayForTemplateExpression(value: unknown, fieldType?: unknown, ...rest: unknown[]): string | undefined;
  displayGeoLocation(geoLocation: GeoLocation, info: DataDisplayInfo): string;
  displayAddress(address: Address, info: DataDisplayInfo): string;
  getDataSeedVisibleItems(
    dataSeed: DataSeed | undefined,
    sourceConfig: SourceConfig,
    showDisplayVisibleField?: boolean,
  ): DataDisplayDataSeedVisibleItem[];
}

export const DataDisplayService = new InjectionToken<DataDisplayService>('DataDisplayService');
