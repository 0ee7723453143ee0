import { CompoundType } from '../definitions/content-enums';
import { Field } from './field';

/** A form, view or collection definition, as the platform sends it. */
export interface Definition {
  identifier: string;
  label?: string;
  version?: number;
  bucket?: string;
  type?: CompoundType;
  settings?: DefinitionSettings;
  fields?: Field[];
  /** The records of the bucket follow the latest version of their form. */
  hasRollingVersion?: boolean;
}

export interface DefinitionSettings {
  requiredSuffix?: string;
  optionalSuffix?: string;
  isNavigationEnabled?: boolean;
  scrollToActiveSection?: boolean;
}
