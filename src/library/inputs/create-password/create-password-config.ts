/**
 * Types for the settings of the new-password form, the texts of its labels, and the value that it
 * takes in and hands out. Each member is optional; those of the value may also be null.
 */
export interface CreatePasswordLabels {
  /** Stands above the form. */
  message?: string;
  oldPasswordLabel?: string;
  passwordLabel?: string;
  changeFlagLabel?: string;
  generateLabel?: string;
  strengthIndicatorLabel?: string;
}

export interface CreatePasswordConfig {
  isRequired?: boolean;
  showOldPassword?: boolean;
  showChangePasswordOnNextLogin?: boolean;
  canGenerate?: boolean;
  canCopy?: boolean;
  showStrengthIndicator?: boolean;
  labels?: CreatePasswordLabels;
}

export interface CreatePasswordValue {
  oldPassword?: string | null;
  password?: string | null;
  changePasswordOnNextLogin?: boolean | null;
}
