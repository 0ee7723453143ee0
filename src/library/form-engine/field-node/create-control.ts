import { FieldType } from '@sdk';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { KnControl } from '@library/controls/kn-control';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { LinkedControl } from '@library/controls/linked-control';

/** An empty control of the kind that holds the values of a field type. */
export function createControl(type: FieldType): LinkedControl {
  if (type === FieldType.Repeat) return new KnControlArray([]);
  return RoleFunctions.isGroup(type) ? new KnControlGroup({}) : new KnControl();
}
