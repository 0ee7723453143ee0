import { Service, inject, signal } from '@angular/core';
import { Authentication } from '@app/core/session/auth-service';
import { DOMExceptionAbortErrorName, UploadProgress } from '@sdk';

/** One submission on its way to the platform. */
export class RunningUpload {
  readonly progress = signal<UploadProgress>({ done: 0, total: 1 });
  private readonly controller = new AbortController();
  readonly signal = this.controller.signal;

  cancel(): void {
    this.controller.abort(new DOMException('Upload aborted', DOMExceptionAbortErrorName));
  }
}

/** The uploads of this window by submission, whichever screen began them; a sign-out ends them all. */
@Service()
export class RunningUploads {
  private readonly uploads = signal<ReadonlyMap<string, RunningUpload>>(new Map());

  constructor() {
    inject(Authentication).logouts.subscribe(() => this.uploads().forEach((upload) => upload.cancel()));
  }

  get any(): boolean {
    return this.uploads().size > 0;
  }

  get(dataId: string): RunningUpload | undefined {
    return this.uploads().get(dataId);
  }

  /** Fails at once when the upload is cancelled, also where the work has to go on to its end. */
  async run<T>(dataId: string, work: (upload: RunningUpload) => Promise<T>): Promise<T> {
    const upload = new RunningUpload();
    this.uploads.update((uploads) => new Map(uploads).set(dataId, upload));
    try {
      return await Promise.race([work(upload), cancellationOf(upload.signal)]);
    } finally {
      if (this.get(dataId) === upload) {
        this.uploads.update((uploads) => new Map([...uploads].filter(([id]) => id !== dataId)));
      }
    }
  }
}

function cancellationOf(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
}
