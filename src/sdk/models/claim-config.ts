import { FieldType } from '../definitions/field-enums';

/** A kind of claim that the tenant knows. */
export interface ClaimConfig {
  id: string;
  type: string;
  label?: string;
  valueType: FieldType;
  /** Of choices. */
  options?: { id: string; display: string }[];
  isRequired?: boolean;
}
