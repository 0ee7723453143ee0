import { Observable, Subject, Subscription, combineLatest, filter, fromEvent, startWith } from 'rxjs';
import { UpdateProgress, UpdateState } from './update-progress';

/** What the windows of a browser tell each other: one of them installs, and the others follow how far it is. */
export class InstallationNews {
  private readonly windows: BroadcastChannel;

  /** Asks at once: whoever has to wait for another window follows that one. */
  constructor(
    name: string,
    private readonly progress: Subject<UpdateProgress>,
  ) {
    this.windows = new BroadcastChannel(name);
    this.windows.onmessage = ({ data }: MessageEvent<UpdateProgress | null>) => data && progress.next(data);
    this.windows.postMessage(null);
  }

  /** It is this window's turn. */
  tell(): Subscription {
    this.windows.onmessage = null;
    const steps = this.progress.pipe(filter(({ state }) => state === UpdateState.Installing));
    const questions: Observable<unknown> = fromEvent(this.windows, 'message').pipe(startWith(null));
    return combineLatest([steps, questions]).subscribe({
      next: ([step]) => this.windows.postMessage(step),
      error: () => undefined,
    });
  }

  end(): void {
    this.windows.close();
  }
}
