/*
 * Chooses the operators for a filter on a property. Exceptions by kind and identifier come first
 * and return at once; whatever is left takes the operators of its field type.
 */
import { FieldType, QueryOperators } from '@sdk';
import { DataDescriptorType } from '@library/foundation/records/data-descriptor-type';
import { descent, equality, membership, traitsOf } from '@library/foundation/records/field-types';
import { StepMetadataField } from '@library/foundation/records/step-metadata-field';
import { UserInfoField } from '@library/foundation/records/user-info-field';

/** What a filter on a property may ask; nothing where there can be no filter. */
export function getQueryOperatorsForField(
  type: FieldType,
  identifier: string,
  kind: DataDescriptorType,
): readonly QueryOperators[] | undefined {
  if (kind === DataDescriptorType.Users) {
    if (identifier === 'status' && type === FieldType.Choice) return equality;
    if (identifier === UserInfoField.Units) return descent;
    if (identifier === UserInfoField.Manager) return membership;
  }
  if (kind === DataDescriptorType.Bucket && type === FieldType.Text) return membership;
  // Matches a step's key anywhere in the identifier, so a longer path that contains it counts too.
  // Such times get no operators, though other DateTime properties take those of their type.
  const isStepTime =
    type === FieldType.DateTime && Object.values(StepMetadataField).some((key) => identifier.includes(key));
  return isStepTime ? undefined : traitsOf(type)?.filter?.operators;
}
