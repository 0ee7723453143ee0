import { fieldTypeToDataType } from '@sdk';
import { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';
import { DataDisplayInfo } from '@library/data/display/data-display-info';

/** How a property is shown; its own type always stands. Nothing for a type that holds no value. */
export function toDataDisplayInfo(
  descriptor?: Pick<DataPropertyDescriptor, 'type' | 'options'>,
  override?: DataDisplayInfo,
): DataDisplayInfo | undefined {
  const type = descriptor && fieldTypeToDataType(descriptor.type);
  return type && { options: descriptor.options, ...override, type };
}
