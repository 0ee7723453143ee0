import { FieldType, QueryOperators } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { StepMetadataField } from '@library/foundation/records/step-metadata-field';
import { UserInfoField } from '@library/foundation/records/user-info-field';

const { Equal, NotEqual, LowerThan, LowerEqual, GreaterThan, GreaterEqual, In, Contains, Descendants } =
  QueryOperators;

const equality = [Equal, NotEqual];
const membership = [Equal, NotEqual, In];
const order = [Equal, NotEqual, LowerThan, LowerEqual, GreaterThan, GreaterEqual];

const operatorsByType: Partial<Record<FieldType, QueryOperators[]>> = {
  [FieldType.Text]: equality,
  [FieldType.MultiText]: equality,
  [FieldType.TextArray]: [Contains],
  [FieldType.Number]: order,
  [FieldType.Date]: order,
  [FieldType.Time]: order,
  [FieldType.DateTime]: order,
  [FieldType.ZonedDateTime]: order,
  [FieldType.Cost]: order,
  [FieldType.Lookup]: membership,
  [FieldType.Choice]: membership,
  [FieldType.Bool]: equality,
  [FieldType.MultiChoice]: [Contains],
  [FieldType.Hierarchy]: [Descendants],
};

/** What a filter on a property may ask; nothing where there can be no filter. */
export function getQueryOperatorsForField(
  type: FieldType,
  identifier: string,
  kind: DataDescriptorType,
): readonly QueryOperators[] | undefined {
  if (kind === DataDescriptorType.Users) {
    if (identifier === 'status' && type === FieldType.Choice) return equality;
    if (identifier === UserInfoField.Units) return [Descendants];
    if (identifier === UserInfoField.Manager) return membership;
  }
  if (kind === DataDescriptorType.Bucket && type === FieldType.Text) return membership;
  const isStepTime =
    type === FieldType.DateTime && Object.values(StepMetadataField).some((key) => identifier.includes(key));
  return isStepTime ? undefined : operatorsByType[type];
}
