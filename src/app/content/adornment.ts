import { Directive, signal } from '@angular/core';

/** A picture that says nothing: where it can't be had, nobody need see that it is missing. */
@Directive({
  selector: 'img[kvAdornment]',
  host: {
    '[style.display]': "isLost() ? 'none' : null",
    '(error)': 'isLost.set(true)',
    '(load)': 'isLost.set(false)',
  },
})
export class Adornment {
  protected readonly isLost = signal(false);
}
