import { Field } from '@sdk';
import { parseDataSourceConfig } from '../sources/data-source-config';
import { toSourceConfig } from '../sources/to-source-config';
import { DataProperty } from './data-descriptor';

/** Describes a field that has an identifier; nothing of the definition is shared with the property. */
export function fieldToProperty(field: Field & { identifier: string }): DataProperty {
  const { identifier, type, label, shortLabel, dataSourceConfig, dataSource, options, hierarchyConfig } =
    structuredClone(field);
  const source = parseDataSourceConfig(dataSourceConfig ?? dataSource);
  return {
    identifier,
    type,
    label: shortLabel || label,
    sourceConfig: source && toSourceConfig(source),
    options,
    hierarchyConfig,
  };
}
