/*
 * Lists the filters of the risk matrix as the settings of a node require them, and finds fields in
 * the risk form. The list can be built before the form is there: it then has the same filters in
 * the same order, but the choices have no options yet.
 */
import { DataSourceType, FieldType } from '@sdk';
import type { RuntimeDefinition, RuntimeField } from '@library/data/runtime-definition';
import { fieldIterator } from '@library/foundation/forms/field-iterator';
import type { ReportCustomFilter } from '../report-models';
import type { MatrixSettings } from './matrix-settings';

/**
 * The first field with the identifier wins. A missing form is treated like one without fields.
 */
export function findField(form: RuntimeDefinition | undefined, identifier: string): RuntimeField | undefined {
  for (const { field } of fieldIterator(form?.fields ?? []))
    if (field.identifier === identifier) return field;
  return undefined;
}

/** The fields of the risk form give the options. */
export function createRiskFilters(
  { hasHierarchy, level, isManagement }: MatrixSettings,
  form?: RuntimeDefinition,
): ReportCustomFilter[] {
  // `identifier` names the filter and `field` the form field that lends its options; they can
  // differ, as with `riskTypes` and `riskType`.
  const choice = (identifier: string, label: string, field: string): ReportCustomFilter => ({
    identifier,
    label,
    type: FieldType.MultiChoice,
    options: findField(form, field)?.options,
  });
  const locations = { type: DataSourceType.Collection, id: 'locations', nameProperty: 'location' };
  const owners = { type: DataSourceType.Users };
  // An empty array spread into the list leaves a filter out without a gap. A node fixed to one
  // level needs no choice of levels, and risk management has no categories here.
  return [
    hasHierarchy
      ? { identifier: 'hierarchy', label: 'Hierarchy', type: FieldType.Hierarchy }
      : { identifier: 'locations', label: 'Locations', type: FieldType.Lookup, loader: locations },
    ...(level ? [] : [choice('riskEnterprise', 'Risk Levels', 'riskEnterprise')]),
    ...(isManagement ? [] : [choice('riskCategories', 'Risk Categories', 'riskCategory')]),
    choice('riskTypes', 'Risk Types', 'riskType'),
    choice('riskSources', 'Risk Sources', 'riskSource'),
    { identifier: 'formNumber', label: 'Risk Number', type: FieldType.Text },
    { identifier: 'dateIdentified', label: 'Date Identified', type: FieldType.Date },
    { identifier: 'riskOwnerUsername', label: 'Risk Owner', type: FieldType.Choice, loader: owners },
    { identifier: 'unmitigatedRiskRating', label: 'Unmitigated Risk Rating', type: FieldType.Number },
    { identifier: 'mitigatedRiskRating', label: 'Mitigated Risk Rating', type: FieldType.Number },
  ];
}
