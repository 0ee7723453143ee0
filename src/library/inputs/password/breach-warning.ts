import { Signal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { KnControl } from '@library/controls/kn-control';
import { debounceTime, distinctUntilChanged, filter, mergeMap, skip } from 'rxjs';
import { PasswordService } from './password-service';

const pause = 300;

/**
 * Whether the password of a control is known from a data breach. Asked when typing pauses, and never about the
 * password that was there from the start: each question tells a stranger a little of the password.
 */
export function breachWarning(findControl: () => KnControl<string>): Signal<boolean> {
  const passwords = inject(PasswordService);
  const breached = signal<string | undefined>(undefined);
  const password = computed(() => {
    const control = findControl();
    control.revision();
    return control.value;
  });

  toObservable(password)
    .pipe(
      skip(1),
      debounceTime(pause),
      distinctUntilChanged(),
      filter((text) => !!text && findControl().valid),
      mergeMap(async (text) => ((await passwords.hasBeenPwned(text!)) ? text! : undefined)),
      takeUntilDestroyed(),
    )
    .subscribe((text) => text && breached.set(text));
  // By comparison, so that a late answer never speaks of another password.
  return computed(() => !!password() && password() === breached());
}
