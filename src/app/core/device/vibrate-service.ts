import { Service, inject } from '@angular/core';
import { NativePlugins } from './native-plugins';

/** Shakes the phone; a browser does nothing. */
@Service()
export class VibrateService {
  private readonly plugins = inject(NativePlugins);

  /** For so many milliseconds. */
  vibrate(duration: number): void {
    this.plugins
      .use('Haptics', (haptics) => haptics.vibrate({ duration }))
      .catch((error: unknown) => console.warn('VibrateService.vibrate', error));
  }
}
