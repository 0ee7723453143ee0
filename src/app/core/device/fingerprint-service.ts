import { Service, inject } from '@angular/core';
import { SystemPrompts } from '@library/foundation/device/system-prompts';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Environment } from '../environment';

/** The object that the wrapper's plug-in puts on the window. */
interface FingerprintPlugin {
  isAvailable(done: (kind: string) => void, fail: (error: unknown) => void): void;
  show(config: object, done: () => void, fail: (error: unknown) => void): void;
}

/** Lets the device recognise its user by a finger or the face. */
@Service()
export class FingerprintService {
  private readonly window = inject(WindowWrapper) as { Fingerprint?: FingerprintPlugin };
  private readonly config = {
    clientId: 'Korvane Login',
    clientSecret: inject(Environment).fingerprintSecret,
    // The PIN serves in its place.
    disableBackup: true,
  };

  /** "face" or another kind; fails where the device has none. */
  isAvailable(): Promise<string> {
    const { Fingerprint } = this.window;
    return new Promise((resolve, reject) =>
      Fingerprint ? Fingerprint.isAvailable(resolve, reject) : reject(),
    );
  }

  show(): Promise<void> {
    const { Fingerprint } = this.window;
    return SystemPrompts.during(
      () => new Promise((resolve, reject) => Fingerprint!.show(this.config, resolve, reject)),
    );
  }
}
