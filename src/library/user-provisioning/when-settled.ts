import { AbstractControl } from '@angular/forms';
import { filter, firstValueFrom, startWith } from 'rxjs';

/** Resolves once no check is under way, whatever it has found. Each ends after some seconds at the latest. */
export async function whenSettled(control: AbstractControl): Promise<void> {
  await firstValueFrom(
    control.statusChanges.pipe(
      startWith(undefined),
      filter(() => !control.pending),
    ),
  );
}
