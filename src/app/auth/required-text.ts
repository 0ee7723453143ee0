import { inject } from '@angular/core';
import { ValidatorFn } from '@angular/forms';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { TranslateService } from '@ngx-translate/core';

/** Blanks alone are no answer. To be called where `inject` may be. */
export function requiredText(): ValidatorFn {
  const message = inject(TranslateService).instant(SharedTermsTK.ValidatorValueRequired) as string;
  return ValidatorFunctions.custom((value) => String(value ?? '').trim() !== '', message);
}
