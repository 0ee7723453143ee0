import { Service, effect, inject, signal } from '@angular/core';
import { WindowProject } from '@app/core/context/window-project';
import { Restart } from '@app/core/restart/restart';
import { Authentication } from '@app/core/session/auth-service';
import { SessionEnd } from '@app/core/session/session-end';
import { PageLife } from '@library/foundation/device/page-life';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { fromEvent, merge } from 'rxjs';

/** The tabs of a browser share one session. Whoever signs out, or in as somebody else, does so in all of them. */
@Service()
export class OtherTabs {
  private readonly auth = inject(Authentication);
  private readonly sessionEnd = inject(SessionEnd);
  private readonly restart = inject(Restart);
  private readonly window = inject(WindowWrapper);
  private readonly project = inject(WindowProject);
  private readonly isLeftBehind = signal(false);

  constructor() {
    effect(() => {
      if (this.isLeftBehind() && !this.restart.wouldTakeAway) void this.sessionEnd.followOtherTab();
    });
  }

  follow(): void {
    // A page that stood still has heard of nothing.
    merge(fromEvent(this.window, 'storage'), PageLife.cameBack, PageLife.back).subscribe(() =>
      this.isLeftBehind.set(!this.auth.ownsSession),
    );
    PageLife.back.subscribe(() => this.auth.ownsSession && this.project.share());
  }
}
