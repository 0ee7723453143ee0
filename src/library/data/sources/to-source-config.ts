/*
 * Converts the definition of a data source into a source configuration with indexed mappings.
 * `toSourceConfig` gathers mappings, sort and inputs, and passes on those that the type supports.
 * A mapping starts from an output and is completed from the output field and the descriptor of the
 * same key. Two further functions supply users and companies as sources without any definition.
 */
import { DataSourceInputType, DataSourceType } from '@sdk';
import { Sort } from '@library/foundation/sort';
import { isTemplateExpression } from '@library/foundation/expressions/expression-tests';
import { DATA_SEED_DISPLAY, DATA_SEED_ID } from '@library/foundation/records/data-seed-keys';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { CompanyInfoField } from '@library/foundation/records/company-info-field';
import { USER_FULL_NAME_TEMPLATE } from '@library/foundation/records/user-full-name-template';
import { UserInfoField } from '@library/foundation/records/user-info-field';
import { DataSourceConfig } from './data-source-config';
import {
  CompanySourceConfig,
  SourceConfig,
  SourceConfigInput,
  SourceConfigMapping,
  SourceConfigMappings,
  UsersSourceConfig,
} from './source-config';
import { buildSourceConfigMappings, displayMapping, idMapping } from './source-config-mappings';

export function toSourceConfig(config: DataSourceConfig): SourceConfig | undefined {
  const { type, id = '', filter, visibleFilters, findBy } = config;
  const mappings = toSourceConfigMappings(config);
  // Prepared for all types, but spread only into those that can be sorted and filtered.
  const queried = { ...mappings, sort: normalSort(config), filter, visibleFilters };
  // There is no default case, so an unknown type gives undefined and callers have to expect that.
  switch (type) {
    case DataSourceType.Users:
      return { type, ...queried, findBy };
    case DataSourceType.Company:
      return { type, ...queried };
    case DataSourceType.Collection:
    case DataSourceType.Bucket:
      return { type, id, ...queried, findBy };
    case DataSourceType.UserClaims:
      // A sort or filter in the definition is dropped here, as it is for external and named
      // sources.
      return { type, id, ...mappings };
    case DataSourceType.External:
      return { type, id, inputs: sourceConfigInputs(config), ...mappings };
    case DataSourceType.Named:
      return { type, id };
  }
}

/** Every seed gets an identifier and a display text, also when the definition maps neither. */
export function toSourceConfigMappings(config: DataSourceConfig): SourceConfigMappings {
  const { outputs, outputDescriptors } = config;
  // Without outputs the list stays empty; the identifier and display text below are added only to
  // outputs that exist.
  if (!outputs) return buildSourceConfigMappings([]);
  // An output with an empty source counts as not mapped: `_id: ''` is removed here and then
  // replaced by the default below.
  const mappings = Object.entries(outputs)
    .filter(([, from]) => from)
    .map(([to, from]) => toMapping(to, from, config));
  const isMapped = (key: string) => mappings.some(({ to }) => to === key);
  // The added mappings read 'id' and go in front, so outputs with just 'name' give `_id`,
  // `_display`, 'name'.
  const missing = [
    ...(isMapped(DATA_SEED_ID) ? [] : [idMapping()]),
    ...(isMapped(DATA_SEED_DISPLAY) ? [] : [displayMapping()]),
  ];
  return buildSourceConfigMappings([...missing, ...mappings], outputDescriptors);
}

/**
 * The inputs decide which parameters are listed and in what order. A declaration adds type and
 * requirement, and one without an input is not listed.
 */
export function sourceConfigInputs({ inputs = {}, inputArgs = [] }: DataSourceConfig): SourceConfigInput[] {
  return Object.entries(inputs).map(([parameter, value]) => {
    const declaration = inputArgs.find(({ identifier }) => identifier === parameter);
    return {
      parameter,
      type: declaration?.type ?? DataSourceInputType.Text,
      value,
      isRequired: declaration?.isRequired === true,
    };
  });
}

/** Where a user has to be chosen and no source is configured. */
export function defaultUsersSourceConfig(): UsersSourceConfig {
  // Seeds are identified by username here, not by 'id' as `idMapping` would do by default. Neither
  // mapping is marked visible, so `mappingsVisibles` is empty.
  return {
    type: DataSourceType.Users,
    sort: UserInfoField.Username,
    ...buildSourceConfigMappings([
      idMapping(UserInfoField.Username),
      displayMapping(USER_FULL_NAME_TEMPLATE),
    ]),
  };
}

/** Where a company has to be chosen and no source is configured. */
export function defaultCompanySourceConfig(): CompanySourceConfig {
  // Identifier and display text read different properties, so both can be found in `mappingsFrom`.
  return {
    type: DataSourceType.Company,
    sort: CompanyInfoField.Name,
    ...buildSourceConfigMappings([idMapping(CompanyInfoField.Id), displayMapping(CompanyInfoField.Name)]),
  };
}

function toMapping(
  to: string,
  from: string,
  { outputFields, outputDescriptors }: DataSourceConfig,
): SourceConfigMapping {
  // Field and descriptor are both optional. Having a descriptor is what makes an output visible,
  // whatever the descriptor says.
  const field = outputFields?.[to];
  const descriptor = outputDescriptors?.find(({ output }) => output === to);
  return removeEmptyMembers({
    to,
    from,
    isExpression: to === DATA_SEED_DISPLAY && isTemplateExpression(from),
    type: field?.type,
    label: field?.label,
    isReportable: field?.isReportable,
    isVisible: !!descriptor,
    hideEmpty: !!descriptor?.hideEmpty,
    itemTemplate: descriptor?.itemTemplate,
  });
}

/**
 * Reading the text and writing it again gives one normal form: for users '-fullName' becomes
 * '-username', while other names are kept.
 */
function normalSort({ type, sort }: DataSourceConfig): string | undefined {
  const normal = Sort.fromString(sort);
  if (!normal) return undefined;
  // Users have no stored full name.
  const isFullName = type === DataSourceType.Users && normal.name === 'fullName';
  return (isFullName ? new Sort(UserInfoField.Username, normal.direction) : normal).toString();
}

/**
 * Leaves out members such as a missing `type` or `label`, but keeps flags that are false. The cast
 * is needed because `Object.fromEntries` loses the shape of the mapping.
 */
const removeEmptyMembers = (mapping: SourceConfigMapping) =>
  Object.fromEntries(
    Object.entries(mapping).filter(([, value]) => !ValidatorFunctions.isEmpty(value)),
  ) as unknown as SourceConfigMapping;
