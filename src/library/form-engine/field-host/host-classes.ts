import { FieldType } from '@sdk';
import { ComponentRegistryType } from '@library/foundation/forms/component-registry';
import { FieldWidthClasses } from '@library/foundation/forms/field-classes';
import { RuntimeField } from '@library/data/runtime-definition';

const wholeRow = 'col-1of1';
/** They lay out their fields themselves. */
const unboxedTypes = [FieldType.Survey, FieldType.Stepper];

/** The look of a field's host: its type, its place in the grid, and whether it can only be read. */
export function hostClasses(
  { type, width }: RuntimeField,
  isActive: boolean,
  registry: ComponentRegistryType,
) {
  const isStep = type === FieldType.Stepper || type === FieldType.Step;
  const shownType = isStep && !isActive ? FieldType.Group : type;
  const isInput = registry === ComponentRegistryType.Input;
  const hasWidth = isInput && !unboxedTypes.includes(shownType);
  return {
    type: `kn-field--${shownType.toLowerCase()}`,
    column: (hasWidth && width && FieldWidthClasses[width]) || wholeRow,
    summary: !isInput,
  };
}
