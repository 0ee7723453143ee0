import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';

/** Whether a value holds nothing that could be shown or counted. */
export const isBlank = (value: unknown) =>
  ValidatorFunctions.isEmpty(value) || (Array.isArray(value) && !value.length);
