/*
 * Lets the PIN screens be opened and answered without a real sensor, session or server. The
 * component provides PinService together with everything played around it, so the buttons run the
 * application's own service against these objects. Its own ModalService and modal container keep
 * the screens within the exhibit. Each button starts a lock screen, and the output tells whether
 * its promise came back true.
 */
import { Component, inject, signal } from '@angular/core';
import { PinService } from '@app/auth/pin-lock/pin-service';
import { Pins } from '@app/auth/pin-lock/pins';
import { StoredContext } from '@app/core/context/stored-context';
import { FingerprintService } from '@app/core/device/fingerprint-service';
import { Authentication } from '@app/core/session/auth-service';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { Client, ErrorType, KnRequestError } from '@sdk';
import { Subject } from 'rxjs';

const password = 'veldra-demo-1';

/** A device whose sensor knows its owner, as long as the finger is dry. */
class Finger {
  /**
   * Read anew at each call of show, so ticking the checkbox decides how the next touch ends.
   */
  readonly isDry = signal(true);
  readonly isAvailable = () => Promise.resolve('finger');
  readonly show = () => (this.isDry() ? Promise.resolve() : Promise.reject(new Error('Not recognised')));
}

const logouts = new Subject<void>();
const session = {
  userInfo: { id: 'ada', username: 'ada' },
  logouts,
  // The subject emits at once, while the argument is evaluated, so its listeners have run before
  // the promise resolves to true.
  logout: () => Promise.resolve(logouts.next()).then(() => true),
};
/**
 * One error object for every refusal, shaped like a rejected sign-in: status 400 with
 * 'invalid_grant' in the body.
 */
const refusal = new KnRequestError('', ErrorType.Validation, { error: 'invalid_grant' }, 400);
const client = {
  // Resolves without a value on a match; a wrong password shows as a rejection, not as false.
  checkPassword: (typed: { password: string }) =>
    typed.password === password ? Promise.resolve() : Promise.reject(refusal),
};

/** The screens before the locked application, on a phone that is played. Nothing is stored. */
@Component({
  selector: 'kv-locks-exhibit',
  imports: [ModalContainer],
  template: `
    <section>
      <h2>PIN lock</h2>
      <button type="button" class="kn-button secondary" (click)="open(pins.showPinSetup({}))">Choose</button>
      <button type="button" class="kn-button secondary" (click)="open(pins.showPinCheck())">Ask</button>
      <button type="button" class="kn-button secondary" (click)="open(pins.showPinReset())">Change</button>
      <label>
        <input type="checkbox" [checked]="finger.isDry()" (change)="finger.isDry.set(!finger.isDry())" />
        The finger is dry
      </label>
    </section>
    <output>{{ result() }}</output>
    <kn-modal-container />
  `,
  styleUrl: './exhibit.css',
  providers: [
    ModalService,
    Pins,
    PinService,
    { provide: StoredContext, useFactory: () => ({ pins: [], knownPins: [] }) },
    { provide: Authentication, useValue: session },
    { provide: Client, useValue: client },
    { provide: FingerprintService, useClass: Finger },
  ],
})
export class LocksExhibit {
  protected readonly pins = inject(PinService);
  /**
   * The provider creates a Finger under the token FingerprintService, so the cast states what is
   * really there. The checkbox and the PIN screens share this one instance; a second one would
   * leave the checkbox without effect.
   */
  protected readonly finger = inject(FingerprintService) as unknown as Finger;
  protected readonly result = signal(`The password is ${password}`);

  /**
   * Takes a promise that is already running, since the template calls the service to make the
   * argument.
   */
  protected async open(lock: Promise<boolean>): Promise<void> {
    this.result.set((await lock) ? 'Open' : 'Still locked');
  }
}
