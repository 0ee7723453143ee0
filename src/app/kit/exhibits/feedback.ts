/*
 * Shows toasts, progress bars, spinners and a skeleton. A message level picks the toast method
 * that its button calls, and one signal drives both the second progress bar and the label of its
 * button.
 */
import { Component, inject, signal } from '@angular/core';
import { MessageLevel } from '@library/foundation/message-level';
import { Progress } from '@library/kit/progress/progress';
import { Skeleton } from '@library/kit/skeleton/skeleton';
import { Spinner } from '@library/kit/spinner/spinner';
import { ToastService } from '@library/kit/toast/toast.service';

@Component({
  selector: 'kv-feedback-exhibit',
  imports: [Progress, Skeleton, Spinner],
  template: `
    <section>
      <h2>Toasts</h2>
      @for (level of levels; track level) {
        <button type="button" class="kn-button secondary" (click)="toasts[level]('The form was ' + level)">
          {{ level }}
        </button>
      }
    </section>
    <section>
      <h2>Progress</h2>
      <kn-progress aria-label="Upload" [progress]="0.4" />
      <kn-progress aria-label="Search" class="large" [inProgress]="running()" />
      <button type="button" class="kn-button secondary" (click)="running.set(!running())">
        {{ running() ? 'Finish' : 'Start' }}
      </button>
    </section>
    <section>
      <h2>Spinners</h2>
      <kn-spinner /> <kn-spinner type="grid" colour="var(--brand)" /> <kn-spinner type="square" />
    </section>
    <section>
      <h2>Skeleton</h2>
      <kn-skeleton style="width: 100%" />
    </section>
  `,
  styleUrl: './exhibit.css',
})
export class FeedbackExhibit {
  /**
   * The template looks up a method by level, so each value of MessageLevel must be the name of a
   * method here that takes a text.
   */
  protected readonly toasts = inject(ToastService);
  protected readonly levels = Object.values(MessageLevel);
  /**
   * No work stands behind it: the bar runs from one click to the next.
   */
  protected readonly running = signal(false);
}
