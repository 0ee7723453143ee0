/*
 * Once run, it listens for sign-outs, and at each one discards the edited data and resets the
 * title.
 */
import { Service, inject } from '@angular/core';
import { Subscription } from 'rxjs';
import { EditedDataService } from '../edited-data/edited-data-service';
import { InitStep } from '../init-step';
import { TitleConfig } from '../shell/title-config';
import { Authentication } from './auth-service';

/** Leaves nothing of a user's work behind when the user signs out. */
@Service()
export class LogoutCleanupStep implements InitStep {
  private readonly auth = inject(Authentication);
  private readonly editedData = inject(EditedDataService);
  private readonly title = inject(TitleConfig);
  private subscription?: Subscription;

  run(): void {
    // Running again replaces the former subscription; otherwise one sign-out would clear as often
    // as the step had run.
    this.subscription?.unsubscribe();
    this.subscription = this.auth.logouts.subscribe(() => {
      this.editedData.clearEdited();
      this.title.reset();
    });
  }
}
