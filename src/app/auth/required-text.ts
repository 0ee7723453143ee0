import { ValidatorFn } from '@angular/forms';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';

/** Blanks alone are no answer. To be called where `inject` may be. */
export function requiredText(): ValidatorFn {
  const message = injectText()(SharedTermsTK.ValidatorValueRequired);
  return ValidatorFunctions.custom((value) => String(value ?? '').trim() !== '', message);
}
