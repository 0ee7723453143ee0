import { AbstractControl, FormGroup } from '@angular/forms';
import { Subject, filter, firstValueFrom, startWith } from 'rxjs';

/** Somebody waits for the checks: none has to pause for more typing. */
export const checksAwaited = new Subject<void>();

/**
 * Whether nothing is wrong. That is said at once where something already is: whoever puts it right has not asked to
 * save by that. Otherwise once no check is under way; each ends after some seconds at the latest.
 */
export async function isValidOnceSettled(control: AbstractControl): Promise<boolean> {
  if (hasErrors(control)) return false;
  checksAwaited.next();
  await firstValueFrom(
    control.statusChanges.pipe(
      startWith(undefined),
      filter(() => !control.pending),
    ),
  );
  return !control.invalid;
}

/** A form with a check under way does not tell of its errors itself. */
function hasErrors(control: AbstractControl): boolean {
  const { controls = {} } = control as Partial<FormGroup>;
  return !!control.errors || Object.values(controls).some(hasErrors);
}
